/*
 * Raycasts down from the owner's feet at intervals and raises the static SteppedOn event when one
 * comes to the ground. OnAdd finds the foot bones, and OnUpdate then compares each foot with what
 * _feet remembers of it, so a foot that stays down is reported once. The water properties only ask
 * the owner's WaterDetectionComp and say dry when there is none.
 */
using System.Numerics;
using Engine;
using Engine.Animation;
using Engine.Drawing;
using Engine.Physics;
using Veyra.Gameplay.Lib;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Hears when a foot touches the ground. Far people walk in silence.
public sealed class AudioComp : Comp, IUpdate
{
    const float MaxDistance = 0.15f;
    const float CheckTimeout = 0.05f;

    /// Metres from the camera.
    const float Earshot = 10;

    static readonly string[] bones = ["LeftFoot", "RightFoot"];

    /// <summary>
    /// Takes the layers of bodies out of the mask, so that the ray does not stop at a character's
    /// own colliders.
    /// </summary>
    static readonly int ground = Layers.All & ~Layers.Mask("Player", "PlayerBones", "Ped", "Npc", "Audio");

    readonly List<(Transform Foot, bool IsOnGround)> _feet = [];
    Controller _owner = null!;
    float _checkTimer;

    /// Who steps, on what.
    public static event Action<Controller, SceneObject>? SteppedOn;

    public bool IsInWater => _owner.GetComp<WaterDetectionComp>()?.IsInWater ?? false;

    public float InWaterDepth => _owner.GetComp<WaterDetectionComp>()?.InWaterDepth ?? 0;

    public void OnUpdate(float dt)
    {
        _checkTimer += dt;
        // Without a camera the timer keeps its value, so the check runs in the first frame that
        // has one.
        if (_checkTimer < CheckTimeout || Camera.Main is not { } camera)
            return;
        _checkTimer = 0;
        var way = _owner.Transform.Position - camera.Transform.Position;
        // Height is left out, and players are checked at any distance.
        if (_owner.EntityType != EntityType.Player && new Vector2(way.X, way.Z).Length() >= Earshot)
            return;
        for (var i = 0; i < _feet.Count; i++)
        {
            var (foot, was) = _feet[i];
            var isOnGround = PhysicsWorld.Ray(foot.Position, -Vector3.UnitY, out var hit, MaxDistance, ground, TriggerRule.Ignore);
            if (isOnGround && !was)
                SteppedOn?.Invoke(_owner, hit.Collider.Object);
            _feet[i] = (foot, isOnGround);
        }
    }

    protected override void OnAdd(ICompOwner owner)
    {
        _owner = (Controller)owner;
        // A bone that is not found is skipped. Feet start as lifted, so standing on the ground at
        // the first check counts as a step.
        foreach (var bone in bones)
            if (_owner.Transform.FindDeep(bone) is { } foot)
                _feet.Add((foot, false));
    }

    protected override void OnClear()
    {
        _feet.Clear();
        _checkTimer = 0;
    }
}
