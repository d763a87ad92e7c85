/*
 * Lends pooled lamps to registered lights, keyed by instance id, and takes them back on
 * unregistering or clearing. Register sets up a lamp in full, while Update and Refresh only
 * recalculate strengths. All three use the darkness stored by the last effective Update, so that
 * has to be called repeatedly.
 */
using Engine.Drawing;

namespace Veyra.World.Streaming;

/// Gives each light of the shown tiles a lamp. They burn as dark as it is, and out by day.
public static class LightRender
{
    static readonly Dictionary<long, (Lamp Lamp, LightInstance Light)> usingLights = [];
    static readonly Stack<Lamp> freeLights = new();
    static Transform? parent;
    static float darkness;

    /// Once for each until it is unregistered.
    public static void Register(LightInstance light)
    {
        var lamp = GetEntityData();
        // The lamp is fetched before the id is checked, so a duplicate hands it back before
        // throwing. The first registration stays intact.
        if (!usingLights.TryAdd(light.instanceId, (lamp, light)))
        {
            FreeEntityData(lamp);
            throw new ArgumentException($"The light {light.instanceId} is registered already.");
        }
        lamp.Color = light.color;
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
        // Compares with the darkness last applied, so slow changes add up: from 0.500, steps of
        // 0.002 are skipped at 0.502 and 0.504 and applied at 0.506.
        if (MathF.Abs(darkness - Graphics.Daylight.Darkness) < 0.005f)
            return;
        darkness = Graphics.Daylight.Darkness;
        foreach (var (lamp, light) in usingLights.Values)
            lamp.Strength = StrengthOf(light);
    }

    /// <summary>
    /// Call after changing TakenOut.Numbers, since Update leaves strengths alone while the darkness
    /// holds steady.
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

    static Lamp GetEntityData()
    {
        if (freeLights.TryPop(out var free))
        {
            free.IsEnabled = true;
            return free;
        }
        // Created on first need, and again if it has been destroyed.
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
