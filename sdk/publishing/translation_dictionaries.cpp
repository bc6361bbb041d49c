#include "sdk/publishing/translation_dictionaries.h"

// clang-format off
const TranslationDictionaries::Names TranslationDictionaries::UnitNames{
    {"Wrecker", "破坏者"},
    {"Scout", "侦探"},
    {"Bomber", "轰炸机"},
    {"Crow", "乌鸦"},
    {"Breacher", "破袭者"},
    {"Napalmer", "燃料师"},
    {"Poisoneer", "毒师"},
    {"Barrager", "弹幕师"},
    {"Burrower", "掘地者"},
    {"Infector", "感染者"},
    {"AirStriker", "空中打击"},
    {"Saxton", "萨克斯顿"},
    {"Vulcany", "火山之地"},
    {"Vampire", "吸血鬼"},
    {"Confuser", "迷惑者"},
    {"Robot", "R.O.B.O.T."},
    {"Sniper", "狙击手"},
    {"InsectMaster", "虫师"},
    {"Pyro", "烈焰"},
    {"PoisonIvy", "毒藤女"},
    {"LaserMan", "激光侠"},
    {"Bard", "吟游诗人"},
    {"Pulsar", "脉冲星"},
    {"Sunray", "阳光射线"},
    {"Joker", "小丑"},
    {"Pirate", "海盗"},
    {"Graviter", "引力器"},
    {"IceBlaster", "冰霜爆破器"},
    {"Spike", "尖刺"},
    {"Santa", "圣诞老人"},
    {"Bishop", "主教"},
    {"Fairy", "妖精"},
};

const TranslationDictionaries::Names TranslationDictionaries::WheelNames{
    {"Woody", "伍迪"},    {"Spiky", "带刺"}, {"Tank", "坦克"},   {"Wheely", "威利"}, {"Titan", "泰坦"},
    {"Glider", "滑翔翼"}, {"Hover", "悬停"}, {"Spider", "蜘蛛"}, {"Cyber", "赛博"},  {"Arachnid", "蛛魔"},
};

const TranslationDictionaries::Names TranslationDictionaries::HelperNames{
    {"Cannon", "加农炮"},
    {"Shield", "护盾"},
    {"Para-Bomber", "伞兵轰炸机"},
    {"Cloud Maker", "造云机"},
    {"Heal", "治疗"},
    {"Ice Cannon", "冰霜加农炮"},
    {"Adrenalin Shot", "肾上腺素注射"},
    {"Anti-Missile", "反导导弹"},
    {"Portal Maker", "传送门制造者"},
    {"Goo Shooter", "粘液射手"},
    {"Laser", "激光"},
};
// clang-format on
