using System.Numerics;
using Engine.Drawing;
using PartType = Veyra.Config.ConfigEnum.AvatarPartType;

namespace Veyra.Stage.Avatar;

/// What a face does by itself: it closes the eyes for a moment now and then, and moves its mouth while somebody speaks.
public sealed class DefaultFace : Behaviour
{
    const float Blink = .17f, Closed = .08f;

    /// Syllables in a second, times the mouth's own height when it is open, and metres by which it then comes out of the cheeks.
    const float Syllables = 4.3f, Open = 2.8f, Lift = .0015f;

    Transform? eyes, mouth;

    /// Where the mouth belongs, and its middle there.
    Vector3 place, middle;
    double nextBlink, silentFrom;

    /// For so many seconds from now on; 0 ends it.
    public void Speak(float seconds)
    {
        silentFrom = Time.Now + seconds;
        if (mouth.Alive() == null)
            FindMouth();
    }

    /// For a photo: the eyes stay open for a second at least.
    public void KeepEyesOpen() => nextBlink = Math.Max(nextBlink, Time.Now + 1);

    protected override void Awake()
    {
        eyes = Transform.FindDeep("Eyes");
        WaitForBlink();
    }

    protected override void Update()
    {
        if (Time.Now >= nextBlink)
            MoveEyes();
        if (mouth != null)
            MoveMouth();
    }

    void MoveEyes()
    {
        var share = (float)(Time.Now - nextBlink) / Blink;
        if (eyes.Alive() is { } bone)
            bone.LocalScale = new Vector3(1, share < 1 ? float.Lerp(1, Closed, MathF.Sin(share * MathF.PI)) : 1, 1);
        if (share >= 1)
            WaitForBlink();
    }

    void MoveMouth()
    {
        if (mouth.Alive() is not { } moved)
        {
            mouth = null;
            return;
        }
        // No two syllables are alike.
        var time = (float)(silentFrom - Time.Now) * Syllables * MathF.PI;
        var open = time > 0 ? MathF.Abs(MathF.Sin(time) * MathF.Cos(time * .37f)) : 0;
        var size = new Vector3(1 - .15f * open, float.Lerp(1, Open, open), 1);
        moved.LocalScale = size;
        moved.LocalPosition = place + middle * (Vector3.One - size) + new Vector3(0, 0, Lift * open);
        if (time <= 0)
            mouth = null;
    }

    /// Only faces of chosen features have one of their own, and only from near.
    void FindMouth()
    {
        mouth = Transform.FindDeep(BodyPartsMap.NameOf(PartType.NewMouth));
        if (mouth?.Object.Get<MeshRenderer>()?.Mesh is not { } mesh)
        {
            mouth = null;
            return;
        }
        place = mouth.LocalPosition;
        middle = mesh.Data.Bounds.Center;
    }

    void WaitForBlink() => nextBlink = Time.Now + Rand.RangeFloat(1.6f, 5.2f);
}
