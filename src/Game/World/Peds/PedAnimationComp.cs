using Engine.Animation;
using Veyra.Base.Authored;
using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Peds;

/// <summary>Animates another player's body. The states choose the animations; walking and running follow the body's actual speed.</summary>
public sealed class PedAnimationComp : KeyedAnimationComp
{
    /// <summary>Speed in metres per second at which players walk.</summary>
    const float WalkSpeed = 1.4f;

    /// <summary>Speed in metres per second at which players run.</summary>
    const float RunSpeed = 4;

    PedController ped = null!;

    public override void OnUpdate(float deltaTime)
    {
        base.OnUpdate(deltaTime);
        if (GroundIk.Alive() is { } feet)
            feet.IsOnGround = ped.FsmComp.CurrentState?.IsOnGround ?? true;
    }

    public PlayState? PlayFromStart(Key key, AnimLayers layer = AnimLayers.Base) => Rewind(Play(key, layer));

    public PlayState? PlayFromStart(string name, AnimLayers layer = AnimLayers.Base) => Rewind(Play(name, layer));

    /// <summary>Plays standing, walking or running, depending on the speed.</summary>
    public void PlayPace()
    {
        var speed = ped.TransformComp.Speed;
        Play(Key.BaseMove)?.Parameter = new Vector2(speed < WalkSpeed ? speed / WalkSpeed * 0.3f
            : Math.Min(0.3f + (speed - WalkSpeed) / (RunSpeed - WalkSpeed) * 0.4f, 0.7f), 0);
    }

    public void PlayCrouchingPace() =>
        Play(Key.BaseCrouchMove)?.Parameter = new Vector2(0, Math.Min(ped.TransformComp.Speed / WalkSpeed * 0.5f, 0.5f));

    protected override void OnAdd(ICompOwner owner)
    {
        base.OnAdd(owner);
        ped = (PedController)owner;
        LayerPlayer.RestsUnseen = true;
    }

    static PlayState? Rewind(PlayState? state)
    {
        state?.NormalizedTime = 0;
        return state;
    }
}
