/*
 * Builds looping dances from waves that fit a whole number of times into one bar, about 1.97
 * seconds. StageDances describes each dance as a function that changes a standing posture, and
 * Danced records it without blending it in or out. A wave whose period does not divide the length
 * of its clip would make the body jump at the end of each round.
 */
namespace People.Moves;

/// <summary>The dances on the club's stage. Each lasts one bar of the music, so that they can follow each other.</summary>
sealed partial class Choreography
{
    /// <summary>Seconds of a bar: four beats at 122 beats a minute.</summary>
    const float Bar = 4 * 60f / 122;

    IEnumerable<Clip> StageDances() =>
    [
        Danced("DanceSway", static (p, t) =>
        {
            // One sway takes the bar, one bounce a beat. The arms get opposite signs, so one rises
            // to 164 while the other sinks to 136.
            var (slow, beat) = (Beat(t, Bar), Beat(t, Bar / 4));
            p.Hips += new Vector3(.08f * slow, -.05f - .015f * beat, 0);
            (p.HipsTurn, p.SpineTurn) = (new Vector3(0, 12 * slow, -7 * slow), new Vector3(-2, -16 * slow, 12 * slow));
            p.HeadTurn = new Vector3(-4, 10 * slow, -6 * slow);
            Bend(p.Right, 150 + 14 * slow, 24, 42 - 22 * slow, 0, 10);
            Bend(p.Left, 150 - 14 * slow, 24, 42 + 22 * slow, 0, 10);
        }),
        Danced("DanceStep", static (p, t) =>
        {
            var (slow, beat) = (Beat(t, Bar / 2), Beat(t, Bar / 4));
            // The absolute value doubles the rate: the hips dip twice in each beat, from -.06 to
            // -.09.
            p.Hips += new Vector3(.11f * slow, -.06f - .03f * MathF.Abs(beat), 0);
            (p.HipsTurn, p.SpineTurn) = (new Vector3(0, 16 * slow, 4 * slow), new Vector3(5, -24 * slow, -6 * slow));
            // The free foot taps beside the other one.
            p.Right.Ankle += new Vector3(.09f - .07f * MathF.Max(0, -slow), MathF.Max(0, -slow) * .06f, 0);
            p.Left.Ankle += new Vector3(-.09f + .07f * MathF.Max(0, slow), MathF.Max(0, slow) * .06f, 0);
            Bend(p.Right, 24 + 24 * slow, 30, 74, 10, 60);
            Bend(p.Left, 24 - 24 * slow, 30, 74, 10, 60);
        }),
        Danced("DanceReach", static (p, t) =>
        {
            var (slow, beat) = (Beat(t, Bar), Beat(t, Bar / 4));
            // Splits the wave into its halves, so at most one arm reaches at a time. With slow at
            // 1 the right arm is at 160 with an elbow of 15, while the left rests at 30 and 70.
            var (right, left) = (MathF.Max(0, slow), MathF.Max(0, -slow));
            p.Hips += new Vector3(.05f * slow, -.07f + .03f * beat, 0);
            (p.HipsTurn, p.SpineTurn) = (new Vector3(0, -8 * slow, 6 * slow), new Vector3(0, 18 * slow, -10 * slow));
            p.HeadTurn = new Vector3(-10 * MathF.Abs(slow), 8 * slow, 0);
            Bend(p.Right, 30 + 130 * right, 34, 70 - 55 * right, 0, 14);
            Bend(p.Left, 30 + 130 * left, 34, 70 - 55 * left, 0, 14);
        }),
    ];

    /// <summary>
    /// Also used for "DanceOn", which passes its own length. The shape gets a fresh standing
    /// posture for each moment, so its additions do not pile up.
    /// </summary>
    Clip Danced(string name, Shape shape, float length = Bar) => recorder.Record(name, length, time =>
    {
        var posed = recorder.Standing();
        shape(posed, time);
        return posed;
    }, isLooping: true);
}
