using CitySim.Props;
using Engine.Drawing;

namespace Veyra.World.City;

/// What one sees and hears when something in the streets is knocked over, beside the piece itself: its tile is without it, its
/// light is out, and water spouts.
sealed class FallenThings
{
    readonly Dictionary<int, Effect> spouts = [];

    internal void Begin()
    {
        MetrovaEvent.Subscribe(CityEvents.PropBreaks, OnBreak);
        MetrovaEvent.Subscribe(CityEvents.PropStands, OnStand);
    }

    /// In the next city everything stands.
    internal void End()
    {
        TakenOut.Numbers.RemoveWhere(static number => number < 0);
        foreach (var spout in spouts.Values)
            EffectManager.Free(spout);
        spouts.Clear();
    }

    void OnBreak(Prop prop)
    {
        TakenOut.Take(prop.Number);
        SwitchLight(prop, isLit: false);
        AudioManager.Play3DAudioAtPos(prop.Kind.Sound, prop.Position);
        if (prop.Kind.Effect.Length > 0)
            Spout(prop).Forget();
    }

    void OnStand(Prop prop)
    {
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
