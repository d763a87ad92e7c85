/*
 * Opens one touch panel for boats, bicycles, airplanes and helicopters, and closes it again. The
 * public Open picks the panel type from the vehicle type and passes it to the generic Open, which
 * closes the previous panel, opens the new one and then tells it whether the player drives. The
 * name of the open panel is kept in a static field, so Close needs no argument. The panel classes
 * at the end only bind a view to TouchLayoutPanel.
 */
using Veyra.Config;

namespace Veyra.Play.Driving;

/// <summary>Selects the touch-screen layout for a vehicle. Cars and motorcycles use <see cref="VehicleControlWidget"/> instead.</summary>
static class TouchLayouts
{
    static PanelEnum opened = PanelEnum.None;

    /// <summary>
    /// Keep this list in step with the switch in Open. A type that is listed only here opens
    /// nothing, because the switch falls through to a completed task.
    /// </summary>
    public static bool Has(ConfigEnum.VehicleType kind) => kind is ConfigEnum.VehicleType.Boat or ConfigEnum.VehicleType.Bicycle
        or ConfigEnum.VehicleType.Airplane or ConfigEnum.VehicleType.Helicopter;

    public static Task Open(ConfigEnum.VehicleType kind, bool isDriver) => kind switch
    {
        ConfigEnum.VehicleType.Boat => Open<VehicleMobileBoatRacePanel>(isDriver),
        ConfigEnum.VehicleType.Bicycle => Open<VehicleMobileBicycleStickPanel>(isDriver),
        ConfigEnum.VehicleType.Airplane => Open<VehicleMobileBiplanePanel>(isDriver),
        ConfigEnum.VehicleType.Helicopter => Open<VehicleMobileHelicopterPanel>(isDriver),
        _ => Task.CompletedTask,
    };

    /// <summary>
    /// May be called at any time: with None stored, it closes nothing. It doesn't wait for the
    /// panel to finish closing.
    /// </summary>
    public static void Close()
    {
        if (opened != PanelEnum.None)
            UIManager.Close(opened).Forget();
        opened = PanelEnum.None;
    }

    static async Task Open<T>(bool isDriver) where T : UIPanel, ITouchLayout, new()
    {
        Close();
        // Without a panel, the field stays None, as Close has just left it.
        if (await UIManager.Open<T>() is not { } panel)
            return;
        opened = panel.Name;
        panel.SetIsDriver(isDriver);
    }
}

public sealed class VehicleMobileCarDirectionPanel : TouchLayoutPanel<VehicleMobileCarDirectionView>;
public sealed class VehicleMobileCarRacePanel : TouchLayoutPanel<VehicleMobileCarRaceView>;
public sealed class VehicleMobileCarStickPanel : TouchLayoutPanel<VehicleMobileCarStickView>;
public sealed class VehicleMobileMotorDirectionPanel : TouchLayoutPanel<VehicleMobileMotorDirectionView>;
public sealed class VehicleMobileMotorRacePanel : TouchLayoutPanel<VehicleMobileMotorRaceView>;
public sealed class VehicleMobileMotorStickPanel : TouchLayoutPanel<VehicleMobileMotorStickView>;
public sealed class VehicleMobileBicycleDirectionPanel : TouchLayoutPanel<VehicleMobileBicycleDirectionView>;
public sealed class VehicleMobileBicycleRacePanel : TouchLayoutPanel<VehicleMobileBicycleRaceView>;
public sealed class VehicleMobileBicycleStickPanel : TouchLayoutPanel<VehicleMobileBicycleStickView>;
public sealed class VehicleMobileBoatDirectionPanel : TouchLayoutPanel<VehicleMobileBoatDirectionView>;
public sealed class VehicleMobileBoatRacePanel : TouchLayoutPanel<VehicleMobileBoatRaceView>;
public sealed class VehicleMobileBoatStickPanel : TouchLayoutPanel<VehicleMobileBoatStickView>;
public sealed class VehicleMobileBiplanePanel : TouchLayoutPanel<VehicleMobileBiplaneView>;
public sealed class VehicleMobileHelicopterPanel : TouchLayoutPanel<VehicleMobileHelicopterView>;
