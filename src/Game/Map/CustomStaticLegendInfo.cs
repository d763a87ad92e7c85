/*
 * Holds a number, a place and an icon, compared by value.
 */
using Engine;

namespace Veyra.Gameplay.Modules.UI;

public readonly record struct CustomStaticLegendInfo(ulong NetId, Vector3 Position, int IconId);
