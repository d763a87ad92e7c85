using Engine.Drawing;
using Engine.Physics;
using Veyra.Base.Authored;
using Veyra.Protocol;
using SceneObject = Engine.SceneObject;

namespace Veyra.World.Player;

/// <summary>Throws the item in the player's hand. Holding the key longer throws it further. A line shows the predicted flight.</summary>
public sealed class PlayerThrownComp : Comp, IUpdate
{
    const string Ready = "Animation/Transitions/Player/Throw/anim_chr_throw_ready.asset";
    const string Forward = "Animation/Transitions/Player/Throw/anim_chr_throw_forward.asset";

    /// <summary>Speed of the weakest throw in metres per second.</summary>
    const float Gentle = 7;

    /// <summary>Speed of the strongest throw in metres per second.</summary>
    const float Hard = 21;

    /// <summary>Seconds until a throw has full strength.</summary>
    const float ChargeTime = 1.1f;

    /// <summary>Angle in degrees by which a throw starts above the view direction.</summary>
    const float Upwards = 11;

    /// <summary>Seconds between the release of the key and the moment when the item leaves the hand.</summary>
    const double Swing = 0.16;

    /// <summary>Seconds of the flight that the line shows.</summary>
    const float Foresight = 1.8f;

    /// <summary>
    /// Radius of the ring around the predicted point of impact, per metre of distance, so that it always looks the same size.
    /// </summary>
    const float Ring = 0.045f;

    static readonly ParabolicTraceConfig flight = new() { gravity = 9.81f };

    readonly EventListener listener = new() { IsListening = false };
    PlayerController owner = null!;
    Line? line;
    float charge = -1;
    double turnsUntil;

    internal bool IsCharging => charge >= 0;

    /// <summary>Direction that the player faces while aiming and throwing; null otherwise.</summary>
    internal Vector3? Direction => IsCharging || Time.Now < turnsUntil ? CameraManager.CameraKit.CameraTrans.Forward : null;

    public PlayerThrownComp() => listener.ListenInput<bool>(InputEventId.UseHoldItem, OnUse);

    /// <summary>False as soon as a panel or an arrest takes the key away, which counts as released then.</summary>
    bool CanThrow => owner.HoldComp is { CurrentSubState: BaseHoldComp.SubState.Normal, Current: { PropId: var item } }
        && Thrown.IsThrowable(item) && InputManager.PlayerControls.PlayerAction.UseHoldItem.IsEnabled;

    public void OnUpdate(float dt)
    {
        if (charge < 0)
            return;
        if (!CanThrow)
        {
            StopCharge();
            owner.HoldComp.LowerArm();
            return;
        }
        charge = Math.Min(charge + dt / ChargeTime, 1);
        Predict(From, Velocity());
    }

    protected override void OnAdd(ICompOwner owner)
    {
        this.owner = (PlayerController)owner;
        listener.IsListening = true;
    }

    protected override void OnClear()
    {
        listener.IsListening = false;
        charge = -1;
        line.Alive()?.Object.Destroy();
        line = null;
    }

    Vector3 From => owner.Transform.Position + Vector3.UnitY * 1.65f + owner.Transform.Right * 0.25f;

    /// <summary>Returns the velocity for the current charge and view direction.</summary>
    Vector3 Velocity()
    {
        var view = CameraManager.CameraKit.CameraTrans;
        var way = Vector3.Transform(view.Forward, System.Numerics.Quaternion.CreateFromAxisAngle(view.Right, -Upwards * Angles.ToRadians));
        return way * float.Lerp(Gentle, Hard, charge);
    }

    void OnUse(bool isPressed)
    {
        if (isPressed && charge < 0 && CanThrow)
        {
            charge = 0;
            owner.AnimationComp.Play(Ready, AnimLayers.RightArm);
        }
        else if (!isPressed && charge >= 0 && CanThrow)
            Fire(owner.HoldComp.Current!.PropId, Velocity()).Forget();
    }

    async Task Fire(int item, Vector3 velocity)
    {
        StopCharge();
        turnsUntil = Time.Now + 2 * Swing;
        owner.AnimationComp.Play(Forward, AnimLayers.RightArm)?.NormalizedTime = 0;
        await Frame.Delay(Swing);
        // The player may have died or been pushed over meanwhile.
        if (owner.Alive() == null || owner.HoldComp.Current?.PropId != item)
            return;
        owner.HoldComp.LetGo().Forget();
        // The item flies without waiting for the server, which updates the hand's content later.
        NetCmd.ThrowHandhold(new ThrowHandholdReq { ThrowItem = item, ThrowDirection = velocity.ToNetVec3() }).Forget();
        await Thrown.Throw(owner, item, From, velocity);
    }

    void StopCharge()
    {
        charge = -1;
        if (line.Alive() is { } shown)
            shown.Object.IsActive = false;
    }

    void Predict(Vector3 place, Vector3 velocity)
    {
        line = line.Alive() ?? new SceneObject("way of a throw").Add<Line>();
        line.Width = 0.06f;
        (line.Start, line.End) = (new Color32(0xFF, 0xF8, 0xEA, 120), Color32.Rgb(0xFFB224));
        line.Object.IsActive = true;
        line.Points.Clear();
        flight.emissionSpeed = velocity.Length();
        line.Points.Add(flight.PredictImpactPoint(place, velocity, Foresight, out var met, line.Points));
        if (met is { } hit)
            Surround(hit);
    }

    void Surround(in Hit hit)
    {
        var radius = Ring * MathF.Max(Vector3.Distance(hit.Point, From), 8);
        var turn = Angles.Looking(hit.Normal, MathF.Abs(hit.Normal.Y) > 0.9f ? Vector3.UnitZ : Vector3.UnitY);
        for (var i = 0; i <= 16; i++)
        {
            var (sin, cos) = MathF.SinCos(i / 16f * MathF.Tau);
            line!.Points.Add(hit.Point + Vector3.Transform(new Vector3(cos * radius, sin * radius, 0.04f), turn));
        }
    }
}
