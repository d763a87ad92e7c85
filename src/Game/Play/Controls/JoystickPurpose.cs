/*
 * Selects whether the touch joystick moves the player or drives a vehicle.
 */
namespace Veyra.Play.Controls;

public enum JoystickPurpose { Player, Vehicle }
