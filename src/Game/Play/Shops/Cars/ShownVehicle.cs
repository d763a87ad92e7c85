using Engine.Drawing;
using Veyra.Config;
using SceneObject = Engine.SceneObject;

namespace Veyra.Play.Shops;

/// <summary>Shows a vehicle for sale as the player will drive it, in one of its colours.</summary>
public sealed class ShownVehicle : Behaviour
{
    readonly List<MeshRenderer> renderers = [];
    SceneObject? model;

    /// <summary>Row of the table VehicleProduct for the shown vehicle; 0 for none.</summary>
    int product;

    /// <summary>Row of the table VehicleProduct for the vehicle that is shown until <see cref="Show"/> replaces it.</summary>
    public int VehicleProductId;

    /// <summary>Index of the colour in which the vehicle is shown.</summary>
    internal int Color { get; private set; }

    /// <summary>Shows another vehicle, in its first colour. The last one stays until the new one has loaded.</summary>
    internal async Task Show(int next)
    {
        (product, Color) = (next, 0);
        var name = Path.GetFileNameWithoutExtension(ConfigLoader.VehicleProductMap[next].Car.prefab);
        var made = await LoaderManager.InstantiateAsync($"City/Vehicles/{name}/Shown.prefab");
        if (made == null)
            return;
        if (this.Alive() == null || product != next)
        {
            made.Destroy();
            return;
        }
        model.Alive()?.Destroy();
        model = made;
        made.Transform.SetParent(Transform, keepWorldPose: false);
        renderers.Clear();
        made.GetAllInChildren(renderers);
        Paint(Color);
    }

    /// <summary>Paints the vehicle in the colour with this index in its row.</summary>
    internal void Paint(int index)
    {
        Color = index;
        var palette = VehiclePaint.Of(VehiclePaint.Parse(
            ConfigLoader.VehicleColorMap[ConfigLoader.VehicleProductMap[product].colorList[index]].color)).ToPalette();
        foreach (var renderer in renderers)
            renderer.Palette = palette;
    }

    protected override void Start()
    {
        if (product == 0 && VehicleProductId != 0)
            Show(VehicleProductId).Forget();
    }
}
