/*
 * Tolerances for comparing floats; the stronger, the smaller the difference that still counts as
 * equal.
 */
namespace Veyra.Gameplay.Lib;

public static class EPS
{
    public const float SLIGHT = 0.01f;
    public const float NORMAL = 0.0001f;
    public const float STRONG = 0.000001f;
}
