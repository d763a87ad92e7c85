/*
 * Switches a fixed set of colliders at the start of a clip and hands them back at its end. The
 * switching goes through a Lent shared by all these clips, which gets the clip as borrower in both
 * calls.
 */
using Engine.Animation;
using Engine.Physics;

namespace Veyra.World.Animation;

/// <summary>Enables or disables colliders while the clip plays.</summary>
public sealed class CollidersEnableAsset : TimelineClipAsset
{
    public bool enableColliders;

    /// <summary>Names under which the timeline references the colliders' objects.</summary>
    public string[] colliders = [];

    /// <summary>
    /// References are resolved once, here; OfType drops the names that yield null, so the loops
    /// need no check.
    /// </summary>
    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) =>
        new CollidersEnableClip(enableColliders, [.. colliders.Select(player.Reference<Collider>).OfType<Collider>()]);

    sealed class CollidersEnableClip(bool isOn, Collider[] colliders) : TimelineBehaviour
    {
        static readonly Lent<Collider, bool> switches =
            new(static collider => collider.IsEnabled, static (collider, isOn) => collider.IsEnabled = isOn);

        public override void OnClipStart()
        {
            foreach (var collider in colliders)
                switches.Take(collider, this, isOn);
        }

        public override void OnClipEnd()
        {
            foreach (var collider in colliders)
                switches.Return(collider, this);
        }
    }
}
