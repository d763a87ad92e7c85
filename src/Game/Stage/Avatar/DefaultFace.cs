using System.Numerics;
using Engine.Drawing;
using PartType = Veyra.Config.ConfigEnum.AvatarPartType;

namespace Veyra.Stage.Avatar;

/// <summary>
/// Animates the face of a character: it blinks at random times, closes its eyes while lying on its back, and moves its mouth while
/// speaking.
/// </summary>
public sealed class DefaultFace : Behaviour
{
    const float Blink = .17f, Closed = .08f;

    /// <summary>Syllables per second.</summary>
    const float Syllables = 4.3f;

    /// <summary>Factor for the height of the open mouth.</summary>
    const float Open = 2.8f;

    /// <summary>Distance in metres by which the open mouth is moved forward, out of the cheeks.</summary>
    const float Lift = .0015f;

    Transform? eyes, mouth;

    /// <summary>Original position of the mouth.</summary>
    Vector3 place;

    /// <summary>Centre of the mouth's mesh.</summary>
    Vector3 middle;

    double nextBlink, silentFrom;

    /// <summary>Moves the mouth for the given number of seconds. 0 stops it.</summary>
    public void Speak(float seconds)
    {
        silentFrom = Time.Now + seconds;
        if (mouth.Alive() == null)
            FindMouth();
    }

    /// <summary>Prevents blinking for at least a second, for photos.</summary>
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
        if (share >= .5f && LiesOnBack)
            (share, nextBlink) = (.5f, Time.Now - Blink / 2);
        if (eyes.Alive() is { } bone)
            bone.LocalScale = new Vector3(1, share < 1 ? float.Lerp(1, Closed, MathF.Sin(share * MathF.PI)) : 1, 1);
        if (share >= 1)
            WaitForBlink();
    }

    bool LiesOnBack => eyes.Alive() is { } bone && bone.Forward.Y > .7f;

    void MoveMouth()
    {
        if (mouth.Alive() is not { } moved)
        {
            mouth = null;
            return;
        }
        // The opening varies from syllable to syllable.
        var time = (float)(silentFrom - Time.Now) * Syllables * MathF.PI;
        var open = time > 0 ? MathF.Abs(MathF.Sin(time) * MathF.Cos(time * .37f)) : 0;
        var size = new Vector3(1 - .15f * open, float.Lerp(1, Open, open), 1);
        moved.LocalScale = size;
        moved.LocalPosition = place + middle * (Vector3.One - size) + new Vector3(0, 0, Lift * open);
        if (time <= 0)
            mouth = null;
    }

    /// <summary>Finds the mouth. Only composed faces have a separate one, and only near the camera.</summary>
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
