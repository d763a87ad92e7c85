/*
 * Holds event names as string constants, so that both sides share one spelling. Each value equals
 * the name of its constant. The compiler copies constants into the assemblies that use them, so a
 * changed value reaches those only when they are rebuilt.
 */
namespace Vornix.Metrova.Event;

/// What the game and the simulation of the city tell each other.
public static class DotsEventId
{
    public const string PlayerDotsGameobject = "PlayerDotsGameobject";
    public const string PlayerInCar = "PlayerInCar";
    public const string PlayerCloseToCar = "PlayerCloseToCar";
    public const string PlayerOutOfCar = "PlayerOutOfCar";
    public const string PlayerEnterCar = "PlayerEnterCar";
    public const string PlayerLeaveCar = "PlayerLeaveCar";
    public const string LoadScene = "LoadScene";
    public const string PlayerCarMoveX = "PlayerCarMoveX";
    public const string PlayerCarMoveY = "PlayerCarMoveY";
    public const string WeaponVisibility = "WeaponVisibility";
    public const string FireState = "FireState";
    public const string TrafficActive = "TrafficActive";
}
