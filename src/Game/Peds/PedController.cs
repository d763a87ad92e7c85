using System.Numerics;
using Engine;
using Engine.Animation;
using Veyra.Gameplay.Config;
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Another player: follows what the server says of him, a little late so that there is always a way to go.
[StandIn("the states, weapons and outfits of other players")]
public sealed class PedController : BasePlayerController
{
    /// Seconds of ten messages or so: a late one isn't noticed.
    const float Delay = 0.15f;

    /// Further than this is no walk.
    const float Teleport = 8;

    readonly Queue<(double Time, Vector3 Place, System.Numerics.Quaternion Turn)> way = new();
    LayerPlayer body = null!;
    Transition? move;
    Transition? sprint;
    PlayState? playing;
    (double Time, Vector3 Place, System.Numerics.Quaternion Turn) from;
    float speed;

    public override EntityType EntityType => EntityType.Ped;

    internal void Take(TransformSnapShot place)
    {
        var next = (Time.UnscaledNow + Delay, PlayerData.ToVector(place.Position), Angles.ToRotation(PlayerData.ToVector(place.Rotate)));
        if (way.Count == 0)
            from = (Time.UnscaledNow, Transform.Position, Transform.Rotation);
        way.Enqueue(next);
    }

    protected override Task OnInit(BaseData data)
    {
        Data = data as PlayerData;
        SetNetId(data.EntityId);
        Dress(Data!);
        body = Object.GetOrAdd<LayerPlayer>();
        if (AnimationManager.TryGetAnimationConfig(30, out var config))
        {
            move = config.transitions.GetValueOrDefault(ConfigEnum.TransitionKey.BaseMove);
            sprint = config.transitions.GetValueOrDefault(ConfigEnum.TransitionKey.Sprint);
        }
        return base.OnInit(data);
    }

    protected override void OnUpdate(float deltaTime)
    {
        var earlier = Transform.Position;
        while (way.TryPeek(out var passed) && passed.Time <= Time.UnscaledNow)
        {
            from = way.Dequeue();
            Transform.SetPose(from.Place, from.Turn);
        }
        if (way.TryPeek(out var next))
        {
            var share = Vector3.Distance(from.Place, next.Place) > Teleport ? 0 : (float)Math.Clamp((Time.UnscaledNow - from.Time) / (next.Time - from.Time), 0, 1);
            Transform.SetPose(Vector3.Lerp(from.Place, next.Place, share), System.Numerics.Quaternion.Slerp(from.Turn, next.Turn, share));
        }
        var gone = Transform.Position - earlier;
        speed = AnimationComp.Ease(speed, deltaTime > 0 ? new Vector2(gone.X, gone.Z).Length() / deltaTime : 0, 0.15f, deltaTime);
        Animate();
    }

    /// The legs go as fast as he does.
    void Animate()
    {
        if (move == null || sprint == null)
            return;
        playing = body.Play(speed > 5 ? sprint : move);
        playing.Parameter = new Vector2(speed < 1.4f ? speed / 1.4f * 0.3f : Math.Min(0.3f + (speed - 1.4f) / 2.6f * 0.4f, 0.7f), 0);
    }
}
