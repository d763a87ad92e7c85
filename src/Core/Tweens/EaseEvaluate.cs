/*
 * Turns elapsed time into eased progress and keeps no state between calls. Evaluate divides time
 * by duration and picks a formula by ease type. Out and InOut derive further variants from an
 * ease-in curve, while the bounce curves start from the ease-out form. Time isn't clamped, so it
 * should lie between 0 and duration.
 */
namespace Core;

/// <summary>Calculates the progress of a tween: 0 at the start and 1 at the end. Some curves go beyond both.</summary>
public static class EaseEvaluate
{
    const float Tolerance = 0.0001f;
    const float HalfPi = MathF.PI / 2;

    /// <summary>
    /// The overshoot or amplitude affects only Back and Elastic types, the period only Elastic
    /// ones, and the curve only Custom.
    /// </summary>
    public static float Evaluate(EaseType easeType, float time, float duration, Curve? curve = null, float overshootOrAmplitude = 1.70158f,
        float period = 0)
    {
        // A tween without length counts as finished, which also avoids dividing by zero.
        if (duration <= 0)
            return 1;
        var a = time / duration;
        // BackInOut halves its curve, so it needs the larger r: with 1.70158, both s and r then
        // dip about 0.1 below the start.
        var (s, r) = (overshootOrAmplitude, overshootOrAmplitude * 1.525f);
        // Order matters: the guarded arms pin the exact ends before the formulas run, as ExpoIn
        // would otherwise start at 2^-10, not 0. Types without their own arm get the quadratic
        // ease-out at the bottom, where 0.5 gives 0.75.
        return easeType switch
        {
            EaseType.Linear => a,
            EaseType.SineIn => 1 - MathF.Cos(a * HalfPi),
            EaseType.SineOut => MathF.Sin(a * HalfPi),
            EaseType.SineInOut => -0.5f * (MathF.Cos(MathF.PI * a) - 1),
            EaseType.QuadIn => a * a,
            EaseType.QuadInOut => InOut(a, static x => x * x),
            EaseType.CubicIn => a * a * a,
            EaseType.CubicOut => Out(a, static x => x * x * x),
            EaseType.CubicInOut => InOut(a, static x => x * x * x),
            EaseType.QuartIn => a * a * a * a,
            EaseType.QuartOut => Out(a, static x => x * x * x * x),
            EaseType.QuartInOut => InOut(a, static x => x * x * x * x),
            EaseType.QuintIn => a * a * a * a * a,
            EaseType.QuintOut => Out(a, static x => x * x * x * x * x),
            EaseType.QuintInOut => InOut(a, static x => x * x * x * x * x),
            EaseType.ExpoIn or EaseType.ExpoInOut or EaseType.ElasticIn or EaseType.ElasticOut or EaseType.ElasticInOut when time == 0 => 0,
            EaseType.ExpoOut or EaseType.ExpoInOut when MathF.Abs(time - duration) < Tolerance => 1,
            EaseType.ExpoIn => PowerOfTwo(10 * (a - 1)),
            EaseType.ExpoOut => 1 - PowerOfTwo(-10 * a),
            EaseType.ExpoInOut => InOut(a, static x => PowerOfTwo(10 * (x - 1))),
            EaseType.CircIn => Circle(a),
            EaseType.CircOut => Out(a, Circle),
            EaseType.CircInOut => InOut(a, Circle),
            EaseType.ElasticIn or EaseType.ElasticOut or EaseType.ElasticInOut when MathF.Abs(a - 1) < Tolerance => 1,
            EaseType.ElasticIn => -Swing(a - 1, 10, 0.3f),
            EaseType.ElasticOut => Swing(a, -10, 0.3f) + 1,
            EaseType.ElasticInOut => a < 0.5f ? -0.5f * Swing(2 * a - 1, 10, 0.45f) : 0.5f * Swing(2 * a - 1, -10, 0.45f) + 1,
            EaseType.BackIn => Back(a, s),
            EaseType.BackOut => 1 - Back(1 - a, s),
            EaseType.BackInOut => a < 0.5f ? 0.5f * Back(2 * a, r) : 1 - 0.5f * Back(2 - 2 * a, r),
            EaseType.BounceIn => Bounce.EaseIn(time, duration),
            EaseType.BounceOut => Bounce.EaseOut(time, duration),
            EaseType.BounceInOut => Bounce.EaseInOut(time, duration),
            EaseType.Custom => (curve ?? Curve.Linear).Evaluate(a),
            _ => -a * (a - 2),
        };

        // A sine wave whose height grows towards x = 0 with positive decay and shrinks after it
        // with negative decay.
        float Swing(float x, float decay, float share)
        {
            var length = period == 0 ? duration * share : period;
            var amplitude = MathF.Max(overshootOrAmplitude, 1);
            // Shifts the wave so that the result at x = 0 is -1; ElasticOut therefore starts at -1
            // + 1 = 0.
            var shift = overshootOrAmplitude < 1 ? length / 4 : length / MathF.Tau * MathF.Asin(1 / amplitude);
            return amplitude * PowerOfTwo(decay * x) * MathF.Sin((x * duration - shift) * MathF.Tau / length);
        }
    }

    /// <summary>Returns the value of the mirrored curve, which runs backwards from the end.</summary>
    static float Out(float a, Func<float, float> curve) => 1 - curve(1 - a);

    /// <summary>
    /// Both halves meet at 0.5. For a square, 0.75 gives 1 - 0.5 * 0.25 = 0.875.
    /// </summary>
    static float InOut(float a, Func<float, float> curve) => a < 0.5f ? 0.5f * curve(2 * a) : 1 - 0.5f * curve(2 - 2 * a);

    /// <summary>
    /// Needs a between -1 and 1, or the root is NaN.
    /// </summary>
    static float Circle(float a) => 1 - MathF.Sqrt(1 - a * a);

    /// <summary>
    /// Negative until a reaches overshoot / (overshoot + 1), about 0.63 by default, yet 1 at the
    /// end for any overshoot.
    /// </summary>
    static float Back(float a, float overshoot) => a * a * ((overshoot + 1) * a - overshoot);

    static float PowerOfTwo(float exponent) => (float)Math.Pow(2, exponent);

    public static class Bounce
    {
        public static float EaseIn(float time, float duration) => 1 - EaseOut(duration - time, duration);

        public static float EaseOut(float time, float duration)
        {
            // Equals 2.75 squared, so the first arc reaches 1 exactly at t = 1 / 2.75.
            const float rise = 7.5625f;
            var t = time / duration;
            // Each later arm first moves t to the centre of its arc, then adds that arc's lowest
            // value. At t = 1, the last gives 0.015625 + 0.984375 = 1.
            return t switch
            {
                < 1 / 2.75f => rise * t * t,
                < 2 / 2.75f => rise * (t -= 1.5f / 2.75f) * t + 0.75f,
                < 2.5f / 2.75f => rise * (t -= 2.25f / 2.75f) * t + 0.9375f,
                _ => rise * (t -= 2.625f / 2.75f) * t + 0.984375f,
            };
        }

        public static float EaseInOut(float time, float duration) => time < duration / 2
            ? 0.5f * EaseIn(time * 2, duration)
            : 0.5f * EaseOut(time * 2 - duration, duration) + 0.5f;
    }
}
