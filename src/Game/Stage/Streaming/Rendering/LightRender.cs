/*
 * Gives each registered light a pooled lamp whose strength is the light's intensity times the
 * darkness, or 0 if its number is in TakenOut.Numbers. Register sets up the lamp with the stored
 * darkness, Update follows the daylight, and Refresh recalculates the lamps of one number.
 * Unregistered lamps are disabled and reused.
 */
using Engine.Drawing;

namespace Veyra.Stage.Streaming;

/// <summary>
/// Creates a lamp for each light of the visible tiles. The lamps get brighter as it gets dark, and are off during the day.
/// </summary>
public static class LightRender
{
    static readonly Dictionary<long, (Lamp Lamp, LightInstance Light)> usingLights = [];
    static readonly Stack<Lamp> freeLights = new();
    static Transform? parent;
    static float darkness;

    /// <summary>Adds a light. Throws if it is already registered.</summary>
    public static void Register(LightInstance light)
    {
        var lamp = GetEntityData();
        // A duplicate must not disturb the lamp in use, so the new one returns to the pool before
        // the exception.
        if (!usingLights.TryAdd(light.instanceId, (lamp, light)))
        {
            FreeEntityData(lamp);
            throw new ArgumentException($"The light {light.instanceId} is registered already.");
        }
        // A reused lamp still has its former values, so each property has to be set for every
        // light.
        lamp.Color = InTemperature(light.color, light.colorTemperature);
        lamp.HasShadow = light.shadows != LightShadows.None;
        lamp.Range = light.range;
        lamp.Angle = light.lightType == LightType.Spot ? 90 : 360;
        lamp.Strength = StrengthOf(light);
        EntityPool.DecomposeMatrixSafe(light.matrix, out var position, out var rotation, out _);
        lamp.Transform.SetLocalPose(position, rotation);
    }

    public static void UnRegister(LightInstance light)
    {
        if (usingLights.Remove(light.instanceId, out var entry))
            FreeEntityData(entry.Lamp);
    }

    public static void Update()
    {
        // The comparison is with the darkness applied last, so slow changes add up: from 0.500,
        // 0.503 is skipped and 0.506 is applied.
        if (MathF.Abs(darkness - Graphics.Daylight.Darkness) < 0.005f)
            return;
        darkness = Graphics.Daylight.Darkness;
        foreach (var (lamp, light) in usingLights.Values)
            lamp.Strength = StrengthOf(light);
    }

    /// <summary>
    /// Update does nothing while the darkness is steady, so a change to TakenOut.Numbers needs this
    /// call to show at once.
    /// </summary>
    internal static void Refresh(int number)
    {
        foreach (var (lamp, light) in usingLights.Values)
            if (light.number == number)
                lamp.Strength = StrengthOf(light);
    }

    public static void Clear()
    {
        foreach (var (lamp, _) in usingLights.Values)
            FreeEntityData(lamp);
        usingLights.Clear();
    }

    static float StrengthOf(LightInstance light) => TakenOut.Numbers.Contains(light.number) ? 0 : light.intensity * darkness;

    /// <summary>Tints a colour by a colour temperature in kelvin. 6600 is white, and 0 leaves the colour unchanged.</summary>
    internal static Color32 InTemperature(Color32 color, float kelvin)
    {
        if (kelvin <= 0)
            return color;
        // Heat is in hundreds of kelvin, from 10 to 150. For white at 3000, heat is 30 and the
        // shares are about 1, 0.694 and 0.431, which gives (255, 177, 109).
        var heat = Math.Clamp(kelvin, 1000, 15_000) / 100;
        var red = heat <= 66 ? 1 : 1.293f * MathF.Pow(heat - 60, -0.1332f);
        var green = heat <= 66 ? 0.390f * MathF.Log(heat) - 0.632f : 1.130f * MathF.Pow(heat - 60, -0.0755f);
        // Up to 19 the formula would give less than 0, and at 10 the logarithm has no finite
        // value.
        var blue = heat >= 66 ? 1 : heat <= 19 ? 0 : 0.543f * MathF.Log(heat - 10) - 1.196f;
        return new Color32(Part(color.R, red), Part(color.G, green), Part(color.B, blue), color.A);

        static byte Part(byte own, float share) => (byte)(own * Math.Clamp(share, 0, 1));
    }

    static Lamp GetEntityData()
    {
        if (freeLights.TryPop(out var free))
        {
            free.IsEnabled = true;
            return free;
        }
        if (parent.Alive() == null)
            parent = new SceneObject("[LightRender]").Transform;
        return new SceneObject("Light", parent).Add<Lamp>();
    }

    static void FreeEntityData(Lamp lamp)
    {
        lamp.IsEnabled = false;
        freeLights.Push(lamp);
    }
}
