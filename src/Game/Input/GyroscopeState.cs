/*
 * Choices for the gyroscope: off, always on, or while aiming.
 */
namespace Veyra.Framework.Manager;

public enum GyroscopeState { Disabled, AlwaysEnabled, AimOnly }
