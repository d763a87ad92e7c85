/*
 * Selects the formula or curve with which ShakeData.At computes its wave.
 */
namespace Veyra.World.Cameras;

public enum EShakeType { Smooth, PerlinNoise, SinDecay, Custom }
