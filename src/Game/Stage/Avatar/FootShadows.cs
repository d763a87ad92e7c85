using Engine.Animation;
using Engine.Drawing;
using Engine.Physics;

namespace Veyra.Stage.Avatar;

/// <summary>Draws the soft shadows under the feet of all characters in one batch.</summary>
public sealed class FootShadows : QuadSource
{
    /// <summary>Distance in metres from the camera up to which shadows are drawn.</summary>
    const float Reach = 28;

    /// <summary>Height in metres above the ground from which a foot casts no shadow.</summary>
    const float Highest = 0.45f;

    const float Size = 0.42f, Dark = 150, AboveGround = 0.012f;

    static readonly List<StandsOnGround> people = [];
    internal static readonly int Ground = Layers.All & ~Layers.Mask("Player", "PlayerBones", "Ped", "Npc", "Audio", "Water");
    static FootShadows? shared;

    public override Bounds WorldBounds => Camera.Main is { } camera ? Bounds.Around(camera.Transform.Position, new Vector3(Reach * 2))
        : Bounds.Empty;

    internal static void Add(StandsOnGround person)
    {
        if (shared.Alive() == null)
            shared = new SceneObject("FootShadows").Add<FootShadows>();
        people.Add(person);
    }

    internal static void Remove(StandsOnGround person) => people.Remove(person);

    protected override void Write(QuadWriter quads)
    {
        foreach (var person in people)
            if (Vector3.DistanceSquared(person.Transform.Position, quads.Eye) < Reach * Reach)
            {
                Write(quads, person, person.Left);
                Write(quads, person, person.Right);
            }
    }

    /// <summary>Draws the shadow of a foot. It gets weaker as the foot rises.</summary>
    static void Write(QuadWriter quads, StandsOnGround person, Transform? foot)
    {
        if (foot.Alive() is not { } bone || !PhysicsWorld.Ray(bone.Position + new Vector3(0, 0.1f, 0), -Vector3.UnitY, out var hit, Highest
            + 0.2f, Ground, TriggerRule.Ignore))
            return;
        var near = 1 - Math.Clamp((bone.Position.Y - hit.Point.Y - 0.1f) / Highest, 0, 1);
        // The shadow is moved from the ankle to the middle of the sole.
        var ahead = person.Transform.Forward * 0.06f;
        var center = hit.Point + ahead + new Vector3(0, AboveGround, 0);
        var x = new Vector3(Size / 2, 0, 0);
        var z = new Vector3(0, 0, Size / 2);
        quads.Add(center - x - z, center - x + z, center + x + z, center + x - z, new Color32(0, 0, 0, (byte)(Dark * near)));
    }
}
