/*
 * Keys the horizontal and vertical factors in CameraSensitivityConfig.Multipliers, where entries
 * may be missing.
 */
namespace Veyra.World.Cameras;

public enum CameraSensitivityType { Normal, NormalAim, Mechanic, RedDot, Molographic, Telescope2x, Telescope4x, Telescope8x }
