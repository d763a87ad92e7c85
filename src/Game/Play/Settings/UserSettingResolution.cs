/*
 * Pairs a width with a height and compares both by value, which finding a resolution in a list
 * needs.
 */
namespace Veyra.Play.Settings;

public readonly record struct UserSettingResolution(int width, int height)
{
    public override string ToString() => $"{width} X {height}";
}
