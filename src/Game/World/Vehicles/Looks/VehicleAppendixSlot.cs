using Engine.Drawing;
using Veyra.Config;

namespace Veyra.World.Vehicles;

/// The place on a vehicle at which a fitted part is seen.
public sealed class VehicleAppendixSlot : Component
{
    public ConfigEnum.VehicleAppendixType VehicleAppendixType;

    Engine.SceneObject? model;

    /// The row of what is shown here; 0 for nothing.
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
        // It has the colour of the vehicle.
        if (made.Get<MeshRenderer>() is { } renderer && Object.GetInParents<Vehicle>() is { } vehicle)
            renderer.Palette = vehicle.VehicleAppearanceComp.Palette;
    }
}
