/*
 * Compares the record's item with the one last requested on each update, and on a change replaces
 * the cargo model through an asynchronous load.
 */
using Veyra.Base.Authored;
using Veyra.Config;
using SceneObject = Engine.SceneObject;

namespace Veyra.World.Vehicles;

/// <summary>Shows the cargo of a vehicle, as listed in the server's record.</summary>
public sealed class VehicleGoodComp : VehicleComp, IUpdate
{
    SceneObject? cargo;
    /// <summary>
    /// Item last requested, even if its model is still loading or doesn't exist; 0 if none.
    /// </summary>
    int shown;

    void IUpdate.OnUpdate(float dt)
    {
        if (OwnerVehicle.VehiclePrefabConfig.CargoAttachmentPoint is { } place
            && (OwnerVehicle.Data?.GoodsInfo?.ItemId ?? 0) is var item && item != shown)
            Show(shown = item, place).Forget();
    }

    async Task Show(int item, Transform place)
    {
        cargo.Alive()?.Destroy();
        cargo = null;
        if (FlagData.PrefabDB.GetValueOrDefault(ConfigLoader.ItemBaseMap.GetValueOrDefault(item)?.unitAssetFlag ?? 0) is not { } model
            || await LoaderManager.InstantiateAsync(model, place) is not { } made)
            return;
        // The item may have changed during the load: if 7 replaces 5, the late model of 5 is
        // destroyed here.
        if (item == shown && place.Alive() != null)
        {
            cargo = made;
            made.Transform.SetLocalPose(default, System.Numerics.Quaternion.Identity);
        }
        else
            made.Destroy();
    }

    protected override void OnClear()
    {
        // Makes a load still in progress discard its model.
        shown = 0;
        cargo.Alive()?.Destroy();
        cargo = null;
        base.OnClear();
    }
}
