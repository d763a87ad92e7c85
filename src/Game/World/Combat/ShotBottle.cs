/*
 * A bullet hides the bottle and disables its collider together, plays the burst, and starts a wait
 * that restores both.
 */
using Engine.Drawing;
using Engine.Physics;

namespace Veyra.World.Combat;

/// <summary>A bottle that bursts when it is hit, and returns after a while.</summary>
public sealed class ShotBottle : Component, IShootable
{
    /// <summary>Seconds until a new bottle appears.</summary>
    const double Missing = 12;

    public void TakeBullet(in Hit hit, Vector3 direction)
    {
        // While the bottle is hidden, further hits are ignored, so two waits never overlap.
        if (Get<MeshRenderer>() is not { IsEnabled: true })
            return;
        Show(false);
        // Tilts the splinters upwards: a level direction of length 1 rises by about 17 degrees.
        var way = Angles.Looking(direction + Vector3.UnitY * 0.3f, Vector3.UnitY);
        EffectManager.PlayWithAutoFree("Effects/BottleBreaks.prefab", position: hit.Point, rotation: way,
            limitNum: 12).Forget();
        AudioManager.Play3DAudioAtPos("vehicle_glass_break", hit.Point);
        EventManager.SendEvent(CombatEvents.HitOthers, BodyPartType.Trunk);
        PutUp().Forget();
    }

    async Task PutUp()
    {
        await Frame.Delay(Missing);
        // The bottle may have been destroyed during the wait.
        if (this.Alive() != null)
            Show(true);
    }

    void Show(bool isThere)
    {
        Get<MeshRenderer>()!.IsEnabled = isThere;
        Get<BoxCollider>()!.IsEnabled = isThere;
    }
}
