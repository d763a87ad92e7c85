using Engine.Drawing;
using Veyra.Config;

namespace Veyra.World.Vehicles;

/// <summary>The place on a vehicle where a fitted part is shown.</summary>
public sealed class VehicleAppendixSlot : Component
{
    public ConfigEnum.VehicleAppendixType VehicleAppendixType;

    Engine.SceneObject? model;

    /// <summary>Table row of the part that is shown; 0 if none.</summary>
    int shown;

    internal void UpdateAppearance(VehicleAppendix? part)
    {
        if (shown == (part?.id ?? 0))
            return;
        shown = part?.id ?? 0;
        model.Alive()?.Destroy();
        model = null;
        if (part is { appendixAssetsKey.Length: > 0 })
            Load(part).Forget();
    }

    async Task Load(VehicleAppendix part)
    {
        if (await LoaderManager.InstantiateAsync(part.appendixAssetsKey, Transform) is not { } made)
            return;
        if (this.Alive() == null || shown != part.id)
        {
            made.Destroy();
            return;
        }
        model = made;
        made.Transform.SetLocalPose(default, System.Numerics.Quaternion.Identity);
        // The part takes the vehicle's colours.
        if (made.Get<MeshRenderer>() is { } renderer && Object.GetInParents<Vehicle>() is { } vehicle)
            renderer.Palette = vehicle.VehicleAppearanceComp.Palette;
    }
}
