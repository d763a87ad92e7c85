/*
 * Names four kinds of shake, with values from 0 to 3.
 */
namespace Veyra.Gameplay.Modules.BigWorld;

public enum EShakeType { Smooth, PerlinNoise, SinDecay, Custom }
