using Engine.Physics;

namespace Veyra.World.Interaction;

/// <summary>A supply box that comes down by parachute. The server reports its position; the box has no collider until it lands.</summary>
public sealed class AirdropBox : FSCHandler
{
    /// <summary>Seconds for smoothing the movement to the reported position.</summary>
    const float Glide = 0.12f;

    /// <summary>Distance in metres from the reported position above which the box counts as falling.</summary>
    const float Behind = 0.02f;

    Transform? parachute;
    Collider? body;

    protected override void Awake()
    {
        parachute = Transform.Find("Parachute");
        body = Get<Collider>();
    }

    protected override void Update()
    {
        if (Thing is not { Data: { } data })
            return;
        var left = Vector3.Distance(Transform.Position, data.Position);
        var isFalling = left > Behind;
        if (left > 0)
            Transform.Position = isFalling ? Vector3.Lerp(Transform.Position, data.Position, Math.Min(Time.Delta / Glide, 1))
                : data.Position;
        if (parachute.Alive() is not { } shown || shown.Object.IsActive == isFalling)
            return;
        shown.Object.IsActive = isFalling;
        body?.IsEnabled = !isFalling;
        if (!isFalling)
            EffectManager.PlayWithAutoFree("Effects/Dust.prefab", position: data.Position).Forget();
    }
}
