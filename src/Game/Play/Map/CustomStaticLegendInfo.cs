/*
 * Carries the data from which MapLegendControl rebuilds one custom mark.
 */
namespace Veyra.Play.Map;

public readonly record struct CustomStaticLegendInfo(ulong NetId, Vector3 Position, int IconId);
