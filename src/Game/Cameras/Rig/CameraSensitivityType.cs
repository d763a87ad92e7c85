/*
 * Tells camera sensitivities apart by plain view, aim and sight.
 */
namespace Veyra.Gameplay.Modules.BigWorld;

public enum CameraSensitivityType { Normal, NormalAim, Mechanic, RedDot, Molographic, Telescope2x, Telescope4x, Telescope8x }
