/*
 * Compares the vehicle's damage stage on each update with the last one handled, and starts an
 * asynchronous change of effect and sound when they differ. The stage's row in
 * ConfigLoader.DamageStageMap names both, and a stage without a row ends them. The fields remember
 * what is shown and heard, so that a later change or OnClear can release it.
 */
using Veyra.Config;

namespace Veyra.World.Vehicles;

/// <summary>Shows smoke or fire for the vehicle's damage stage, at the place set in the template.</summary>
public sealed class VehicleDisfeatureComp : VehicleComp, IUpdate
{
    Effect shown;
    string shownName = "", heard = "";
    int stage;

    void IUpdate.OnUpdate(float dt)
    {
        // The field starts at 0, so a vehicle at stage 0 triggers nothing until its stage changes.
        // Missing data leaves the current effect running.
        if (OwnerVehicle.Data?.DestructibleInfo?.DamageStageId is not { } now || now == stage)
            return;
        stage = now;
        CreateVehicleDamageStageEffect(now).Forget();
    }

    protected override void OnClear()
    {
        ReleaseAllDisfeatureEffects();
        base.OnClear();
    }

    async Task CreateVehicleDamageStageEffect(int wanted)
    {
        if (!ConfigLoader.DamageStageMap.TryGetValue(wanted, out var row))
        {
            ReleaseAllDisfeatureEffects();
            return;
        }
        // An empty name, or the name already shown, leaves the running effect alone instead of
        // restarting it.
        if (row.featureEffect != "" && row.featureEffect != shownName)
        {
            ReleaseAllDisfeatureEffects();
            shownName = row.featureEffect;
            var effect = await EffectManager.GetAsync(row.featureEffect, HolderOf(wanted));
            // The damage stage may have changed, or the vehicle may be gone, while the effect loaded.
            if (stage != wanted || OwnerVehicle.Alive() == null)
            {
                EffectManager.Free(effect);
                return;
            }
            shown = effect;
            shown.Control?.Play();
        }
        if (row.audio == "" || OwnerVehicle.Alive() is not { } vehicle)
            return;
        if (heard != row.audio)
            AudioManager.StopAudioOnGameObject(vehicle.Object, heard);
        heard = row.audio;
        AudioManager.Play3DAudioAt(heard, vehicle.Object);
    }

    Transform HolderOf(int wanted)
    {
        var setup = OwnerVehicle.VehiclePrefabConfig;
        // Stages other than 1 to 4, and holders that are null, fall back to the vehicle's own
        // transform.
        return wanted switch
        {
            1 => setup.CarSmokeHolderTransform,
            2 => setup.CarSmokeBlackTransform,
            3 => setup.SmallCarfireHolderTransform,
            4 => setup.BigCarfireHolderTransform,
            _ => null,
        } ?? OwnerVehicle.Transform;
    }

    void ReleaseAllDisfeatureEffects()
    {
        EffectManager.Free(shown);
        AudioManager.StopAudioOnGameObject(OwnerVehicle.Object, heard);
        shown = default;
        shownName = heard = "";
    }
}
