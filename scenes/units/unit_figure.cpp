#include "scenes/units/unit_figure.h"

#include <map>

#include "engine/draw/renderers.h"
#include "engine/motion/animator.h"
#include "engine/particles/particle_system.h"
#include "engine/physics/box_collider.h"
#include "field/battle/roster/clickable_agent.h"
#include "field/battle/roster/selected_handler.h"
#include "field/combat/units/agent.h"
#include "field/combat/units/agent_body_parts_ref_holder.h"
#include "field/combat/units/agent_health.h"
#include "field/combat/units/line_renderer_jump_rope_animator.h"
#include "field/combat/units/part_outline.h"
#include "field/combat/units/unit_angler.h"
#include "field/combat/units/unit_animation_manager.h"
#include "field/combat/units/unit_arm_ik.h"
#include "field/combat/units/unit_cheer_juice.h"
#include "field/combat/units/unit_idle_juice.h"
#include "field/combat/units/unit_sleeve.h"
#include "scenes/units/unit_moves.h"

namespace {

// Figures are drawn about two and a half units tall, and stand in rooms that are one unit high.
constexpr float figureScale = 1 / 3.f;

// Where the hands hold the weapon, seen from its pivot.
struct Grips {
    Vec2 rear{0, 0}, front{0.43f, -0.02f};
};
Grips GripsOf(const std::string& figure) {
    static const std::map<std::string, Grips> special{
        {"scout", {{-0.08f, 0.03f}, {0.51f, -0.12f}}},  // pulls the band of his slingshot
        {"saxton", {{0.1f, -0.1f}, {0.1f, -0.1f}}},     // at the elbow of the boomerang
        {"sniper", {{-0.03f, -0.03f}, {0.43f, -0.03f}}},
    };
    auto found = special.find(figure);
    return found == special.end() ? Grips{} : found->second;
}

Ref<SceneObject> Add(const char* name, Ref<SceneObject> parent, Vec2 position = {}, float angle = 0) {
    auto object = SceneObject::Create(name, parent);
    object->transform.SetLocalPosition(position);
    object->transform.SetLocalAngle(angle);
    return object;
}

Ref<ParticleSystem> AddParticles(const char* name, Ref<SceneObject> parent, const Emitter& emitter) {
    auto particles = Add(name, parent)->Add<ParticleSystem>();
    particles->emitter = emitter;
    auto renderer = particles->Object()->Add<ParticleRenderer>();
    renderer->sortingLayer = 5;
    return particles;
}

class Figure {
public:
    explicit Figure(const std::string& name) : root(SceneObject::CreateTemplate("Unit " + name)), name(name) {
        root->transform.SetLocalScale(Vec3::One() * figureScale);
        mesh = Add("Mesh", root);
        mesh->Add<SortingGroup>();
        body = Add("Figure", mesh);
        AddBody();
        AddWeaponAndArms();
        AddBehaviour();
        AddMotion();
        AddOutline();
        AddMarks();
    }

    Ref<SceneObject> root;

private:
    // A joint is what poses move; the picture on it may sway by itself.
    Ref<SceneObject> AddPicture(const char* part, const char* picture, Ref<SceneObject> parent, Vec2 at, int order) {
        auto joint = Add((std::string(part) + "Joint").c_str(), parent, at);
        auto object = Add(part, joint);
        Show(object, picture, order);
        return object;
    }
    void Show(Ref<SceneObject> object, const std::string& picture, int order) {
        auto renderer = object->Add<SpriteRenderer>();
        renderer->SetSprite(Sprite::Find("units/" + name + "_" + picture));
        renderer->order = order;
        pictures.push_back(renderer);
    }

    void AddBody() {
        parts = body->Add<AgentBodyPartsRefHolder>();
        parts->unitRoot = body;
        parts->legL = AddPicture("LegL", "leg", body, {-0.2f, 0.355f}, 2);
        parts->legR = AddPicture("LegR", "leg", body, {0.19f, 0.355f}, 3);
        waist = Add("Waist", body, {0, 0.33f});
        parts->chest = AddPicture("Chest", "chest", waist, {}, 4);
        neck = Add("Neck", waist, {0.035f, 0.6f});
        parts->head = AddPicture("Head", "head", neck, {}, 5);
    }

    // The weapon's frame points upwards, as the aiming pose expects it.
    void AddWeaponAndArms() {
        mount = Add("Weapon mount", body, {0.245f, 0.535f});
        auto frame = Add("Weapon frame", mount, {}, -90);
        auto joint = Add("WeaponJoint", frame, {}, 90);
        parts->weapon = Add("Weapon", joint);
        Show(parts->weapon, "weapon", 6);

        Grips grips = GripsOf(name);
        auto hands = body->Add<UnitArmIK>();
        hands->rightHandTarget = Add("GripR", joint, grips.rear);
        hands->leftHandTarget = Add("GripL", joint, grips.front);
        parts->handL = AddPicture("HandL", "hand", body, {0.6f, 0.5f}, 1);
        parts->handR = AddPicture("HandR", "hand", body, {0.24f, 0.53f}, 8);
        hands->leftHand = parts->handL->Parent();
        hands->rightHand = parts->handR->Parent();
        parts->armL = AddSleeve("ArmL", {0.17f, 0.4f}, parts->handL, 0);
        parts->armR = AddSleeve("ArmR", {-0.25f, 0.4f}, parts->handR, 7);
    }

    Ref<SceneObject> AddSleeve(const char* part, Vec2 shoulder, Ref<SceneObject> hand, int order) {
        auto arm = Add(part, waist, shoulder);
        Show(arm, "sleeve", order);
        auto sleeve = arm->Add<UnitSleeve>();
        sleeve->hand = hand;
        sleeve->length = 0.889f;
        return arm;
    }

    void AddBehaviour() {
        agent = root->Add<Agent>();
        agent->meshHolder = mesh;
        agent->gunParent = mount;
        root->Add<AgentHealth>();
        root->Add<ClickableAgent>();
        // Nobody bumps into a unit: projectiles look for it.
        auto collider = root->Add<BoxCollider>();
        collider->SetBox({0.05f, 1.05f}, {1.15f, 2.1f});
        collider->SetTrigger(true);

        auto angler = body->Add<UnitAngler>();
        angler->holder = angler->aimOffset = neck;  // it looks where it aims
        angler->defaultAngleGunHolderLocalPos = mount->transform.LocalPosition().XY();
        angler->minAngleGunHolderLocalPos = angler->maxAngleGunHolderLocalPos = {0.3f, 0.66f};

        agent->exposedPointsParent = Add("Exposed points", root);
        for (float y : {0.2f, 0.8f, 1.4f, 2.f})
            for (float x : {-0.4f, 0.5f}) Add("Point", agent->exposedPointsParent, {x, y});
    }

    void AddMotion() {
        auto rope = AddRope();
        auto animator = root->Add<Animator>();
        animator->Use(UnitMoves());
        auto moves = root->Add<UnitAnimationManager>();
        moves->animator = animator;
        moves->unitArmIK = body->Get<UnitArmIK>();
        moves->gun = mount;
        moves->jumpRope = rope;
        moves->listOfSweatPS = {AddSweat()};
        agent->unitAnimationManager = moves;

        auto breath = body->Add<UnitIdleJuice>();
        breath->chest = parts->chest;
        breath->head = parts->head;
        breath->speed = 2;
        animator->OnEvent("Breathe", breath, &UnitIdleJuice::StartIdleAnimation);

        // Its hands are free while it cheers: it may throw the weapon as high as it likes.
        auto joy = body->Add<UnitCheerJuice>();
        joy->bodyParts = parts;
        joy->jumpHeight = 0.35f;
        joy->SetEnabled(false);
        animator->OnEvent(
            "Rejoice", joy, +[](UnitCheerJuice& juice) {
                juice.SetEnabled(true);
                juice.StartCheer();
            });
    }

    // Big drops fly off its brow.
    Ref<ParticleSystem> AddSweat() {
        auto sweat = AddParticles("Sweat", root,
                                  {.picture = "effects/droplet",
                                   .isLooping = true,
                                   .rate = 5,
                                   .offset = {0, 1.9f},
                                   .direction = 90,
                                   .spread = 70,
                                   .life = {0.4f, 0.6f},
                                   .speed = {2, 3.2f},
                                   .size = {0.3f, 0.42f},
                                   .tintFrom = Color::Hex(0xBFEFFF),
                                   .tintTo = Color::Hex(0x7FD3FF),
                                   .gravity = 9,
                                   .pointsAhead = true,
                                   .sizeOverLife = Curve::Linear(0, 1, 1, 0.3f)});
        sweat->Object()->SetActive(false);
        return sweat;
    }

    // It passes below the feet when they are highest.
    Ref<SceneObject> AddRope() {
        auto rope = Add("Rope", mesh);
        auto line = rope->Add<LineRenderer>();
        line->sprite = Sprite::Find("units/rope");
        line->width = 0.13f;
        line->isInWorld = false;
        auto swing = rope->Add<LineRendererJumpRopeAnimator>();
        swing->leftHand = parts->handR;
        swing->rightHand = parts->handL;
        swing->leftHandHandleSprite = AddHandle(rope);
        swing->rightHandHandleSprite = AddHandle(rope);
        swing->handOutwardOffset = 0.06f;
        swing->topHeight = 2.5f;
        swing->bottomHeight = -0.85f;
        swing->outwardX = 0.5f;
        swing->loopDurationSeconds = trainingSeconds;
        swing->startOffset = 0.5f;
        swing->backSortingOrder = -1;
        rope->SetActive(false);
        return rope;
    }
    static Ref<SpriteRenderer> AddHandle(const Ref<SceneObject>& rope) {
        auto handle = Add("Handle", rope)->Add<SpriteRenderer>();
        handle->SetSprite(Sprite::Find("units/rope_handle"));
        handle->order = 7;
        return handle;
    }

    void AddOutline() {
        constexpr int behindAll = -10;
        auto chosen = root->Add<SelectedHandler>();
        chosen->outlineGO = Add("Outline", mesh);
        const auto flat = Material::Of("Units/Outline");
        for (const auto& picture : pictures) {
            auto line = Add("Line", chosen->outlineGO)->Add<PartOutline>();
            line->part = picture;
            line->color = Color::Hex(0xFFE27A);
            line->material = flat;
            line->order = behindAll;
        }
        chosen->outlineGO->SetActive(false);
    }

    // What shows how it fares.
    void AddMarks() {
        auto shadow = Add("Shadow", root);
        auto picture = shadow->Add<SpriteRenderer>();
        picture->SetSprite(Sprite::Find("units/shadow"));
        picture->order = -1;
        shadow->SetActive(false);
        agent->inMenuUnitShadow = shadow;

        auto music = AddParticles("Dancing", root,
                                  {.picture = "effects/note",
                                   .isLooping = true,
                                   .rate = 3,
                                   .offset = {0, 2.3f},
                                   .shape = Emitter::Shape::Box,
                                   .extent = {1.5f, 0.2f},
                                   .spread = 25,
                                   .life = {0.8f, 1.2f},
                                   .speed = {1.2f, 2.1f},
                                   .size = {0.6f, 0.9f},
                                   .angle = {-20, 20},
                                   .tintFrom = Color::Hex(0xE45CC8),
                                   .tintTo = Color::Hex(0x3EC6FF)});
        music->playsWhenEnabled = true;
        music->Object()->SetActive(false);
        agent->effects = {music->Object()};

        Emitter drops{.picture = "effects/bubble",
                      .duration = 0.4f,
                      .rate = 30,
                      .offset = {0, 1.2f},
                      .shape = Emitter::Shape::Disc,
                      .radius = 0.7f,
                      .life = {0.4f, 0.8f},
                      .speed = {0.9f, 2.4f},
                      .size = {0.3f, 0.6f},
                      .tintFrom = Color::Hex(0x8BE03A),
                      .tintTo = Color::Hex(0xC4F25A),
                      .gravity = -1};
        agent->poisonHitParticle = AddParticles("Poisoned", root, drops);
        drops.picture = "effects/spark";
        drops.tintFrom = Color::White();
        drops.tintTo = Color::Hex(0x9BE6FF);
        drops.speed = {4, 8};
        agent->electricHitParticle = AddParticles("Shocked", root, drops);
    }

    std::string name;
    Ref<SceneObject> mesh, body, waist, neck, mount;
    std::vector<Ref<SpriteRenderer>> pictures;
    Ref<AgentBodyPartsRefHolder> parts;
    Ref<Agent> agent;
};

}  // namespace

Ref<SceneObject> MakeUnit(const std::string& figure) { return Figure(figure).root; }
