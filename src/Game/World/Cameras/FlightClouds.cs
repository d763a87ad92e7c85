using Engine.Drawing;

namespace Veyra.World.Cameras;

/// <summary>Clouds around a camera that flies high above the city.</summary>
public sealed class FlightClouds
{
    const string Address = "Prefab/PostProcessing/Clouds.prefab";

    const int Puffs = 60;

    SceneObject? clouds;

    public async Task Load()
    {
        clouds = await LoaderManager.InstantiateAsync(Address);
        if (clouds != null)
            clouds.IsActive = false;
    }

    /// <summary>
    /// Shows the clouds around the given camera, by default the main one. With <paramref name="areLeftBehind"/> no new clouds are added
    /// while the camera flies on.
    /// </summary>
    public void Show(Transform? eye = null, bool areLeftBehind = false)
    {
        if (this.clouds.Alive() is not { } clouds || (eye ?? Camera.Main?.Transform) is not { } around)
            return;
        clouds.Transform.SetParent(around, keepWorldPose: false);
        clouds.IsActive = true;
        if (clouds.GetInChildren<Particles>() is not { } puffs)
            return;
        // The first clouds must be there when the picture starts.
        puffs.Burst(Puffs);
        puffs.IsEmitting = !areLeftBehind;
    }

    public void Hide()
    {
        if (this.clouds.Alive() is not { } clouds)
            return;
        clouds.Transform.SetParent(null, keepWorldPose: false);
        clouds.IsActive = false;
    }

    public void Destroy() => clouds.Alive()?.DestroyNow();
}
