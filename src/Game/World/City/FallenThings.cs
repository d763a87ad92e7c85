using CitySim.Props;
using Engine.Drawing;

namespace Veyra.World.City;

/// <summary>
/// Shows the consequences of broken street furniture: its mesh disappears from the map tile, its light goes out, and hydrants spout water.
/// </summary>
sealed class FallenThings
{
    /// <summary>All objects that have been knocked over, by number.</summary>
    readonly Dictionary<int, Prop> broken = [];

    readonly Dictionary<int, Effect> spouts = [];

    internal void Begin()
    {
        MetrovaEvent.Subscribe(CityEvents.PropBreaks, OnBreak);
        MetrovaEvent.Subscribe(CityEvents.PropStands, OnStand);
    }

    /// <summary>Restores everything for the next city.</summary>
    internal void End()
    {
        foreach (var prop in broken.Values)
            OnStand(prop);
    }

    void OnBreak(Prop prop)
    {
        broken[prop.Number] = prop;
        TakenOut.Take(prop.Number);
        SwitchLight(prop, isLit: false);
        AudioManager.Play3DAudioAtPos(prop.Kind.Sound, prop.Position);
        if (prop.Kind.Effect.Length > 0)
            Spout(prop).Forget();
    }

    void OnStand(Prop prop)
    {
        broken.Remove(prop.Number);
        TakenOut.PutBack(prop.Number);
        SwitchLight(prop, isLit: true);
        if (spouts.Remove(prop.Number, out var spout))
            EffectManager.Free(spout);
    }

    async Task Spout(Prop prop)
    {
        spouts[prop.Number] = default;
        var spout = await EffectManager.GetAsync(prop.Kind.Effect, position: prop.Position);
        spout.Control?.Play();
        if (spouts.ContainsKey(prop.Number))
            spouts[prop.Number] = spout;
        else
            EffectManager.Free(spout);
    }

    static void SwitchLight(in Prop prop, bool isLit)
    {
        if (prop.Kind.Light == default)
            return;
        var light = prop.Position + Vector3.Transform(prop.Kind.Light, prop.Rotation);
        LampHalos.Switch(light, isLit);
        Skyline.SwitchLamp(new Vector2(light.X, light.Z), isLit);
    }
}
