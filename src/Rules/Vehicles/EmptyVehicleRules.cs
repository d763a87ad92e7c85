namespace Veyra.Rules.Vehicles;

/// <summary>Decides which player's client moves a standing vehicle without a driver.</summary>
public static class EmptyVehicleRules
{
    /// <summary>Distance in metres within which drivers take precedence over players on foot and passengers.</summary>
    const float Near = 30;

    /// <summary>
    /// Returns true if a player is the nearest. Drivers take precedence, since they are the ones who may hit the vehicle. All distances are
    /// those to the vehicle, in metres.
    /// </summary>
    public static bool IsNearest(float own, bool drives, float nearestOther, float nearestDriver) =>
        drives ? own <= (own < Near ? nearestDriver : nearestOther) : nearestDriver >= Near && own <= nearestOther;
}
