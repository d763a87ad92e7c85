/*
 * Lists the gyroscope settings, which are saved as numbers in this order.
 */
namespace Veyra.Base.Input;

public enum GyroscopeState { Disabled, AlwaysEnabled, AimOnly }
