using System.Numerics;
using Veyra.Base.Authored;

namespace Veyra.World.Player;

/// <summary>The player sits at the hairdresser's until the shop's screen ends the visit.</summary>
public sealed class HairStoreState : StillStateBase
{
    const string Folder = "Animation/Transitions/Player/Interact/", Down = Folder + "anim_chr_sit_down.asset",
        Sit = Folder + "anim_chr_sit_idle.asset", Look = Folder + "anim_chr_sit_mirror.asset", Up = Folder + "anim_chr_stand_up.asset";

    /// <summary>Distance in metres in front of the seat at which the player stands before sitting down and after getting up.</summary>
    const float BeforeSeat = 0.38f;

    /// <summary>Turning speed of the chair in degrees per second.</summary>
    const float TurnSpeed = 140;

    Transform? seat;
    float turnToGo;

    public override void OnEnter()
    {
        turnToGo = 0;
        base.OnEnter();
        // The player already stands in front of the seat, so the walking animation ends at once.
        Animation.Stop(AnimLayers.Base);
        PlayThenSit(Down);
    }

    /// <summary>Plays the animation of looking into the mirror.</summary>
    public void LookAtHimself()
    {
        if (Animation.IsPlaying(Sit))
            PlayThenSit(Look);
    }

    /// <summary>
    /// Makes the player get up. The chair first turns by this angle in degrees, to the side where there is room to stand.
    /// </summary>
    public void GetUp(Transform? seat, float turn)
    {
        (this.seat, turnToGo) = (seat, turn);
        if (turn == 0)
            StandUp();
    }

    public override void OnUpdate(float deltaTime)
    {
        if (turnToGo == 0)
            return;
        var step = Math.Clamp(turnToGo, -TurnSpeed * deltaTime, TurnSpeed * deltaTime);
        var turn = Angles.ToRotation(new Vector3(0, step, 0));
        Owner.SetRotation(Owner.Transform.Rotation * turn);
        if (seat.Alive() is { } chair)
            chair.LocalRotation *= turn;
        turnToGo -= step;
        if (turnToGo == 0)
            StandUp();
    }

    void StandUp()
    {
        var place = Owner.Transform.Position;
        Animation.Play(Up);
        Animation.SetTransitionEndEvent(Up, () =>
        {
            if (States.CurrentState != this || Vector3.Distance(Owner.Transform.Position, place) > BeforeSeat)
                return;
            Animation.Stop(AnimLayers.Base);
            States.ChangeState<MoveState>();
            Owner.SetPosition(place + Owner.Transform.Forward * BeforeSeat);
        });
    }

    void PlayThenSit(string movement)
    {
        Animation.Play(movement);
        Animation.SetTransitionEndEvent(movement, () => Animation.Play(Sit));
    }
}
