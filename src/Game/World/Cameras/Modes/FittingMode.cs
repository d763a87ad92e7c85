namespace Veyra.World.Cameras;

/// <summary>
/// Moves around a vehicle whose parts the player is choosing, to the side where the selected part is visible. Signs above rings are hidden,
/// because they would shine through the list.
/// </summary>
public sealed class FittingMode(CameraKit cameraKit) : CameraModeBase(cameraKit)
{
    /// <summary>Field of view in degrees.</summary>
    const float Lens = 42;

    /// <summary>Height of the camera in metres.</summary>
    const float Height = 1.9f;

    /// <summary>Height in metres of the point that the camera looks at.</summary>
    const float Middle = 0.7f;

    /// <summary>Distance to the vehicle in metres.</summary>
    const float Away = 6.2f;

    /// <summary>Smallest distance to the vehicle in metres, in front of a wall or another vehicle.</summary>
    const float Nearest = 2.5f;

    /// <summary>Distance in metres that the camera keeps from walls and other vehicles.</summary>
    const float FromWall = 0.3f;

    /// <summary>
    /// Distance in metres by which the vehicle appears right of the centre, because the list covers the left of the screen.
    /// </summary>
    const float Aside = 1.25f;

    /// <summary>Share of the camera's turn around the vehicle that remains after a second.</summary>
    const float Left = 0.04f;

    static readonly int obstacles = Layers.Mask("SmallBuildings", "Bricks", "Default", "NpcCar", "Car", "RemoteCar");

    Transform? vehicle;
    float yaw;

    /// <summary>Side of the vehicle to show, in degrees from its front to the right.</summary>
    public float Side { get; set; }

    public override void OnEnable()
    {
        base.OnEnable();
        cameraKit.Camera.FieldOfView = Lens;
        ShowSigns(false);
    }

    public override void OnDisable()
    {
        if (IsListening)
            ShowSigns(true);
        base.OnDisable();
    }

    public override void SwitchTarget(Transform target, bool needTransition) => (vehicle, yaw) = (target, Side);

    public override void OnLateUpdate()
    {
        if (vehicle.Alive() is not { } seen)
            return;
        yaw += Angles.Difference(yaw, Side) * (1 - MathF.Pow(Left, Time.Delta));
        var (sin, cos) = MathF.SinCos((seen.WorldAngles.Y + yaw) * Angles.ToRadians);
        var (middle, outward) = (seen.Position + Vector3.UnitY * Middle, new Vector3(sin, (Height - Middle) / Away, cos));
        var away = CameraPhysics.RaycastWithExclusionCollider(middle, outward, Away, out var hit, obstacles,
            FilmedPlayer.Vehicle?.CoverCollider) ? Math.Max(hit.Distance - FromWall, Nearest) : Away;
        var place = middle + outward * away;
        // Looks past the vehicle, so that it appears right of the centre.
        var left = new Vector3(cos, 0, -sin);
        cameraKit.CameraTrans.SetPose(place, Angles.Looking(middle + left * (Aside * away / Away) - place, Vector3.UnitY));
    }

    void ShowSigns(bool areVisible) => cameraKit.ToggleCameraCullingMask(Layers.Mask(SceneUi.Layer), areVisible);
}
