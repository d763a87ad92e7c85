/*
 * Turns each key posture into a row of 33 numbers, fits one smooth curve over time through each
 * column, and rebuilds a posture by reading the curves at a moment. A curve is known only by its
 * index. Numbers, Of and At must therefore keep the same order of fields.
 */
namespace People.Moves;

/// <summary>Postures at certain seconds, with smooth transitions between them.</summary>
sealed class Sequence
{
    readonly Curve[] curves;

    internal Sequence(params (float Time, Posture Posture)[] keys)
    {
        var numbers = Array.ConvertAll(keys, static key => Numbers(key.Posture).ToArray());
        curves = [.. Enumerable.Range(0, numbers[0].Length)
            .Select(i => new Curve([.. keys.Select((key, at) => new Vector2(key.Time, numbers[at][i]))], isSmooth: true))];
        // The last key sets the length, so keys have to come in order of time.
        Length = keys[^1].Time;
    }

    internal float Length { get; }

    internal Posture At(float time)
    {
        var next = 0;
        var posture = new Posture { Hips = Vector(), HipsTurn = Vector(), SpineTurn = Vector(),
            HeadTurn = Vector(), HeadFollows = Number() };
        foreach (var limb in new[] { posture.Right, posture.Left })
        {
            limb.Wrist = Vector();
            limb.Ankle = Vector();
            (limb.Fingers, limb.FootPitch, limb.ToesPitch, limb.FootYaw) = (Number(), Number(), Number(), Number());
        }
        return posture;

        float Number() => curves[next++].Evaluate(time);

        Vector3 Vector() => new(Number(), Number(), Number());
    }

    static IEnumerable<float> Numbers(Posture posture) =>
    [
        .. Of(posture.Hips), .. Of(posture.HipsTurn), .. Of(posture.SpineTurn), .. Of(posture.HeadTurn), posture.HeadFollows,
        .. Of(posture.Right), .. Of(posture.Left),
    ];

    /// <summary>
    /// A key posture without a wrist or ankle target throws here, while the sequence is being
    /// built.
    /// </summary>
    static IEnumerable<float> Of(Posture.Limb limb) =>
        [.. Of(limb.Wrist!.Value), .. Of(limb.Ankle!.Value), limb.Fingers, limb.FootPitch, limb.ToesPitch, limb.FootYaw];

    static float[] Of(Vector3 vector) => [vector.X, vector.Y, vector.Z];
}
