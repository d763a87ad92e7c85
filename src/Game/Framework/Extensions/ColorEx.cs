/*
 * Converts colours between bytes, hex text and the engine's float channels, and looks up the
 * colours of the config. The config lookups read ConfigBuilder.commonColor, which must be filled
 * before.
 */
using Engine;
using Veyra.Gameplay.Config;

namespace Veyra.Framework.Extension;

public static class ColorEx
{
    /// <summary>
    /// The base for the quality colours: quality 2 gives 56 + 2 - 1 = 57 and quality 5 gives 60,
    /// while 1 or 6 stays at 56.
    /// </summary>
    const ConfigEnum.CfgColor Common = (ConfigEnum.CfgColor)56;

    public static Color FromByteValues(byte r, byte g, byte b, byte a = 255) => new(r / 255f, g / 255f, b / 255f, a / 255f);

    /// White when the text is no colour.
    public static Color FromHex(string hexString) => Color.TryParse(hexString, out var color) ? color : Color.White;

    public static Color FromHex(string hexString, float alpha) => FromHex(hexString).WithAlpha(alpha);

    public static Color[] GetFilledColorArray(int arrayLength, Color fillValue)
    {
        var colors = new Color[arrayLength];
        Array.Fill(colors, fillValue);
        return colors;
    }

    public static Color KeepAllButAlpha(this Color color, float newAlpha) => color.WithAlpha(newAlpha);

    public static void SetAlpha(this ref Color color, float newAlpha) => color = color.WithAlpha(newAlpha);

    public static string GetHexFromRGBA(this Color color) => $"#{Byte(color.R):X2}{Byte(color.G):X2}{Byte(color.B):X2}{Byte(color.A):X2}";

    /// Qualities 2 to 5 have colours of their own.
    public static Color GetQualityColor(int quality) => GetConfigColor(quality is >= 2 and <= 5 ? Common + quality - 1 : Common);

    public static Color GetConfigColor(ConfigEnum.CfgColor color) => ConfigBuilder.commonColor[color];

    /// <summary>
    /// Clamped first, so that a channel above 1 gives 255 and still fits two hex digits. 0.5 gives
    /// 127.5, rounded to 128, or 80 in hex.
    /// </summary>
    static int Byte(float value) => (int)MathF.Round(Math.Clamp(value, 0, 1) * 255);
}
