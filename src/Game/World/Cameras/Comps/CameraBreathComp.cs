/*
 * Adds layers of gradient noise each frame and turns the camera by the sum, scaled to a small
 * speed.
 */
namespace Veyra.World.Cameras;

/// <summary>Moves the camera slightly, as if its operator were breathing.</summary>
public sealed class CameraBreathComp(CameraKit cameraKit, CameraBreathConfig config) : CameraCompBase(cameraKit)
{
    /// <summary>Maximum movement in degrees per second.</summary>
    const float Speed = 0.8f;

    public override void OnLateUpdate()
    {
        // Zero octaves would leave sum at 0 and make the division below fail to give a number.
        if (!config.enabled || config.octaves <= 0 || cameraKit.CurrTarget.Alive() is null)
            return;
        var sway = Vector2.Zero;
        var sum = 0f;
        var amplitude = 1f;
        var frequency = config.frequency;
        for (var i = 0; i < config.octaves; i++)
        {
            // Time wraps every 10,000 seconds because a float loses fine steps as it grows. A
            // frequency of 0.7 divides by 0.3, about 1.67 noise units per second; exactly 1 would
            // divide by zero, hence 0.01.
            var time = (float)(Time.Now % 10_000) * 0.5f / (frequency == 1 ? 0.01f : 1 - frequency);
            sway += (new Vector2(GradientNoise.At(time, 0.5f), GradientNoise.At(0.5f, time)) * 2 - Vector2.One) * amplitude;
            sum += amplitude;
            amplitude *= config.holding;
            frequency *= 20;
        }
        // Dividing by the summed amplitudes, 1 + 0.2 with the default settings, keeps the speed
        // limit independent of the number of octaves.
        sway *= Speed * Time.Delta / sum;
        cameraKit.UpdateRotAndPos(Angles.ToRotation(new Vector3(0, sway.Y, 0)), Angles.ToRotation(new Vector3(sway.X, 0, 0)));
    }
}
