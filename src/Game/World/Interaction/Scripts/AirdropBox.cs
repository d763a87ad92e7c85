using Engine.Physics;

namespace Veyra.World.Interaction;

/// <summary>A box that comes down by parachute. The server says where it is; while it falls, nobody bumps into it.</summary>
public sealed class AirdropBox : FSCHandler
{
    /// <summary>Seconds in which it gets to where the server has it, and the metres by which it hangs behind while it falls.</summary>
    const float Glide = 0.12f, Behind = 0.02f;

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
            Transform.Position = isFalling ? Vector3.Lerp(Transform.Position, data.Position, Math.Min(Time.Delta / Glide, 1)) : data.Position;
        if (parachute.Alive() is not { } shown || shown.Object.IsActive == isFalling)
            return;
        shown.Object.IsActive = isFalling;
        body?.IsEnabled = !isFalling;
        if (!isFalling)
            EffectManager.PlayWithAutoFree("Effects/Dust.prefab", position: data.Position).Forget();
    }
}
