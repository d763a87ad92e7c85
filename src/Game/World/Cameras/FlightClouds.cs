using Engine.Drawing;

namespace Veyra.World.Cameras;

/// Clouds through which the camera looks, and flies, high over the city.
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

    /// Around the picture's camera, or around the one that it will follow. No more come when that leaves them behind.
    public void Show(Transform? eye = null, bool areLeftBehind = false)
    {
        if (this.clouds.Alive() is not { } clouds || (eye ?? Camera.Main?.Transform) is not { } around)
            return;
        clouds.Transform.SetParent(around, keepWorldPose: false);
        clouds.IsActive = true;
        if (clouds.GetInChildren<Particles>() is not { } puffs)
            return;
        // They are there already when he looks.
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
