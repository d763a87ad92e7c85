using Engine.Drawing;
using Engine.Physics;
using Veyra.Base.Authored;
using Veyra.Protocol;
using SceneObject = Engine.SceneObject;

namespace Veyra.World.Player;

/// Throws what the player holds, if it is made for that: the longer he holds the button, the farther. A line shows where it will fly.
public sealed class PlayerThrownComp : Comp, IUpdate
{
    const string Ready = "Animation/Transitions/Player/Throw/anim_chr_throw_ready.asset";
    const string Forward = "Animation/Transitions/Player/Throw/anim_chr_throw_forward.asset";

    /// Metres a second, seconds to the farthest throw, degrees above where he looks.
    const float Gentle = 7, Hard = 21, ChargeTime = 1.1f, Upwards = 11;

    /// Seconds from letting go to the moment in which it leaves the hand.
    const double Swing = 0.16;

    const int Points = 30;
    const float PointTime = 0.06f;

    /// Round the place where it will land: metres for each metre that it is away, so that one sees it alike.
    const float Ring = 0.045f;

    readonly EventListener listener = new() { IsListening = false };
    PlayerController owner = null!;
    Line? line;
    float charge = -1;
    double turnsUntil;

    internal bool IsCharging => charge >= 0;

    /// He looks where he throws.
    internal Vector3? Direction => IsCharging || Time.Now < turnsUntil ? CameraManager.CameraKit.CameraTrans.Forward : null;

    public PlayerThrownComp() => listener.ListenInput<bool>(InputEventId.UseHoldItem, OnUse);

    bool IsHoldingThrowable => owner.HoldComp is { CurrentSubState: BaseHoldComp.SubState.Normal, Current: { PropId: var item } }
        && Thrown.IsThrowable(item);

    public void OnUpdate(float dt)
    {
        if (charge < 0)
            return;
        if (!IsHoldingThrowable)
        {
            StopCharge();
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

    /// Worked out when it is let go.
    Vector3 Velocity()
    {
        var view = CameraManager.CameraKit.CameraTrans;
        var way = Vector3.Transform(view.Forward, System.Numerics.Quaternion.CreateFromAxisAngle(view.Right, -Upwards * Angles.ToRadians));
        return way * float.Lerp(Gentle, Hard, charge);
    }

    void OnUse(bool isPressed)
    {
        if (isPressed && charge < 0 && IsHoldingThrowable)
        {
            charge = 0;
            owner.AnimationComp.Play(Ready, AnimLayers.RightArm);
        }
        else if (!isPressed && charge >= 0 && IsHoldingThrowable)
            Fire(owner.HoldComp.Current!.PropId, Velocity()).Forget();
    }

    async Task Fire(int item, Vector3 velocity)
    {
        StopCharge();
        turnsUntil = Time.Now + 2 * Swing;
        owner.AnimationComp.Play(Forward, AnimLayers.RightArm)?.NormalizedTime = 0;
        await Frame.Delay(Swing);
        if (owner.Alive() == null)
            return;
        owner.HoldComp.LetGo().Forget();
        // It flies at once. The hand is empty, or has the next one, as soon as the server says so.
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
        line.Points.Add(place);
        for (var i = 1; i < Points; i++)
        {
            velocity.Y -= 9.81f * PointTime;
            var next = place + velocity * PointTime;
            if (PhysicsWorld.Ray(place, next - place, out var hit, Vector3.Distance(place, next), BulletHits.solid, TriggerRule.Ignore))
            {
                line.Points.Add(hit.Point);
                Surround(hit);
                return;
            }
            line.Points.Add(place = next);
        }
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
