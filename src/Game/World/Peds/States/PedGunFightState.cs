/*
 * Blends the armed walk from the other player's reported input direction, checked against the
 * body's measured speed.
 */
using Veyra.Base.Authored;
using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Peds;

/// <summary>Another player moves with a gun at the ready, in any direction.</summary>
public sealed class PedGunFightState : PedStateBase
{
    const float Still = 0.2f;

    Vector2 moveDirection;

    public override void OnEnter()
    {
        moveDirection = default;
        TryShowLanding(() => Animation.SetLayerWeight(AnimLayers.AdditiveBodyDefault, 0));
    }

    /// <summary>
    /// The state can end before the landing's callback has run, so the layer is cleared here too.
    /// </summary>
    public override void OnExit() => Animation.SetLayerWeight(AnimLayers.AdditiveBodyDefault, 0);

    public override void OnUpdate(float deltaTime)
    {
        var way = Owner.Data?.Action?.InputXy ?? default;
        // Input without real movement counts as standing. Otherwise only the direction matters:
        // (1, 1) becomes about (0.71, 0.71).
        var wanted = way.LengthSquared() < 1e-4f || Owner.TransformComp.Speed < Still ? default : Vector2.Normalize(way);
        moveDirection += (wanted - moveDirection) * Smooth.Share(10, deltaTime);
        Animation.Play(Key.MoveWithGun)?.Parameter = moveDirection;
    }
}
