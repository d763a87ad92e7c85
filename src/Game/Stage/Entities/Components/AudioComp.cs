using System.Numerics;
using Engine.Animation;
using Engine.Drawing;
using Engine.Physics;

namespace Veyra.Stage.Entities;

/// <summary>Plays footsteps when a foot touches the ground. Characters far from the camera are silent.</summary>
public sealed class AudioComp : Comp, IUpdate
{
    const float MaxDistance = 0.15f;

    /// <summary>Seconds between two checks of another character's feet. The local player's feet are checked in each frame.</summary>
    const float CheckTimeout = 0.05f;

    /// <summary>Distance in metres from the camera up to which footsteps are heard.</summary>
    const float Earshot = 10;

    static readonly string[] bones = ["LeftFoot", "RightFoot"];

    static readonly int ground = Layers.All & ~Layers.Mask("Player", "PlayerBones", "Ped", "Npc", "Audio");

    readonly List<(Transform Foot, bool IsOnGround)> feet = [];
    Controller owner = null!;
    float checkTimer;

    /// <summary>Raised for each footstep, with the object that was stepped on.</summary>
    public static event Action<Controller, SceneObject>? SteppedOn;

    public bool IsInWater => owner.GetComp<WaterDetectionComp>()?.IsInWater ?? false;

    public float InWaterDepth => owner.GetComp<WaterDetectionComp>()?.InWaterDepth ?? 0;

    public void OnUpdate(float dt)
    {
        checkTimer += dt;
        if (checkTimer < CheckTimeout && owner.EntityType != EntityType.Player || Camera.Main is not { } camera)
            return;
        checkTimer = 0;
        var way = owner.Transform.Position - camera.Transform.Position;
        if (owner.EntityType != EntityType.Player && new Vector2(way.X, way.Z).Length() >= Earshot)
            return;
        for (var i = 0; i < feet.Count; i++)
        {
            var (foot, was) = feet[i];
            var isOnGround = PhysicsWorld.Ray(foot.Position, -Vector3.UnitY, out var hit, MaxDistance, ground, TriggerRule.Ignore);
            if (isOnGround && !was)
                SteppedOn?.Invoke(owner, hit.Collider.Object);
            feet[i] = (foot, isOnGround);
        }
    }

    protected override void OnAdd(ICompOwner owner)
    {
        this.owner = (Controller)owner;
        foreach (var bone in bones)
            if (this.owner.Transform.FindDeep(bone) is { } foot)
                feet.Add((foot, false));
    }

    protected override void OnClear()
    {
        feet.Clear();
        checkTimer = 0;
    }
}
