/*
 * Keeps an object's look in step with its status data. OnAdd subscribes to the stage and death
 * signals, then applies the current values. A stage change swaps the running effect for the one
 * named in the stage's table row, while death swaps the materials, which are kept so that a
 * revival can put them back. OnClear unsubscribes and frees the effect, but leaves the materials
 * as they are.
 */
using Engine.Drawing;
using Engine.Physics;
using Veyra.Config;

namespace Veyra.World.Interaction;

/// <summary>Shows the damage of an object: smoke and fire by stage, an explosion at the end, and a burnt surface.</summary>
public sealed class NetObjectDamageComp : Comp
{
    /// <summary>
    /// Shared by all burnt objects, so changing its values at runtime would recolour each of them.
    /// </summary>
    static readonly Material burnt = MakeBurnt();

    readonly List<(MeshRenderer Renderer, Material[] Own)> painted = [];
    NetObject thing = null!;
    Effect smoke;
    int stage;

    /// <summary>Top of the object, where the effects are shown. At the object's centre they would be hidden inside it.</summary>
    Vector3 Top => thing.Transform.Position + Vector3.UnitY * (thing.Get<BoxCollider>() is { } body ? body.Center.Y + body.Size.Y / 2 : 1);

    protected override void OnAdd(ICompOwner owner)
    {
        thing = (NetObject)owner;
        // NetObject adds this component only if both status objects exist, hence the
        // null-forgiving operators.
        thing.Data!.ObjectStatusData!.Listen<int>(DataSignalType.DamageStageChanged, OnStage);
        thing.Data.BaseStatusData!.Listen<bool>(DataSignalType.Dead, OnDead);
        OnStage(thing.Data.ObjectStatusData.DamageStageId);
        // An object that is already dead only gets the burnt surface, without explosion or sound.
        if (thing.Data.BaseStatusData.IsDead)
            ChangeColor();
    }

    protected override void OnClear()
    {
        if (thing.Data is { IsDisposed: false } data)
        {
            data.ObjectStatusData?.UnListen<int>(DataSignalType.DamageStageChanged, OnStage);
            data.BaseStatusData?.UnListen<bool>(DataSignalType.Dead, OnDead);
        }
        EffectManager.Free(smoke);
        painted.Clear();
        stage = 0;
    }

    void OnStage(int wanted)
    {
        stage = wanted;
        EffectManager.Free(smoke);
        if (ConfigLoader.DamageStageMap.GetValueOrDefault(wanted) is { featureEffect: { Length: > 0 } effect })
            Smoke(effect, wanted).Forget();
    }

    async Task Smoke(string effect, int wanted)
    {
        var shown = await EffectManager.GetAsync(effect, null, Top);
        // The stage may change during loading. If it goes from 1 to 2, the load for 1 finds 2 here
        // and frees its own effect.
        if (stage != wanted || thing.Alive() == null)
        {
            EffectManager.Free(shown);
            return;
        }
        smoke = shown;
        smoke.Control?.Play();
    }

    void OnDead(bool isDead)
    {
        if (!isDead)
        {
            foreach (var (renderer, own) in painted)
                renderer.Alive()?.Materials = own;
            painted.Clear();
            return;
        }
        ExplosionComp.CreateExplosionEffect(Top);
        AudioManager.Play3DAudioAt("vehicle_damage_explosion", thing.Object);
        ChangeColor();
    }

    void ChangeColor()
    {
        var renderers = new List<MeshRenderer>();
        thing.Object.GetAllInChildren(renderers);
        foreach (var renderer in renderers)
        {
            // Must come before the assignment, as OnDead restores from this entry.
            painted.Add((renderer, renderer.Materials));
            renderer.Materials = [.. renderer.Materials.Select(static _ => burnt)];
        }
    }

    static Material MakeBurnt()
    {
        var material = new Material("Standard");
        material.Values.Set(Property.BaseColor, new System.Numerics.Vector4(0.16f, 0.15f, 0.14f, 1));
        return material;
    }
}
