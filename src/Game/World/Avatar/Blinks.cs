using System.Numerics;

namespace Veyra.World.Avatar;

/// Closes the eyes for a moment now and then.
public sealed class Blinks : Behaviour
{
    const float Length = .17f, Closed = .08f;

    Transform? eyes;
    double next;

    protected override void Awake()
    {
        eyes = Transform.FindDeep("Eyes");
        Wait();
    }

    protected override void Update()
    {
        if (eyes.Alive() is not { } bone)
            return;
        var share = (float)(Time.Now - next) / Length;
        if (share >= 1)
            Wait();
        var height = share is > 0 and < 1 ? float.Lerp(1, Closed, MathF.Sin(share * MathF.PI)) : 1;
        if (bone.LocalScale.Y != height)
            bone.LocalScale = new Vector3(1, height, 1);
    }

    /// For a photo: they stay open for a second at least.
    public void Open() => next = Math.Max(next, Time.Now + 1);

    void Wait() => next = Time.Now + Rand.RangeFloat(1.6f, 5.2f);
}
