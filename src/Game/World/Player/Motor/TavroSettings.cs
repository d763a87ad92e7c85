/*
 * Switches that TavroManager reads in each physics step and late update.
 */
namespace Veyra.World.Player;

public sealed class TavroSettings
{
    public bool AutoSimulation = true;
    public bool Interpolate = true;
    public int MotorsListInitialCapacity = 100;
    public int MoversListInitialCapacity = 100;
}
