using Veyra.Config;

namespace Veyra.Base.Interface;

public static class ColorEx
{
    const ConfigEnum.CfgColor Common = (ConfigEnum.CfgColor)56;

    public static Color FromByteValues(byte r, byte g, byte b, byte a = 255) => new(r / 255f, g / 255f, b / 255f, a / 255f);

    /// <summary>Parses a colour. Returns white if the text isn't one.</summary>
    public static Color FromHex(string hexString) => Color.TryParse(hexString, out var color) ? color : Color.White;

    public static Color FromHex(string hexString, float alpha) => FromHex(hexString).WithAlpha(alpha);

    public static Color[] GetFilledColorArray(int arrayLength, Color fillValue) => [.. Enumerable.Repeat(fillValue, arrayLength)];

    public static Color KeepAllButAlpha(this Color color, float newAlpha) => color.WithAlpha(newAlpha);

    public static void SetAlpha(this ref Color color, float newAlpha) => color = color.WithAlpha(newAlpha);

    /// <summary>Returns the colour as # followed by eight hexadecimal digits: red, green, blue and alpha.</summary>
    public static string GetHexFromRGBA(this Color color)
    {
        return $"#{Byte(color.R):X2}{Byte(color.G):X2}{Byte(color.B):X2}{Byte(color.A):X2}";

        static int Byte(float share) => (int)MathF.Round(Math.Clamp(share, 0, 1) * 255);
    }

    /// <summary>Returns the colour of an item's quality. Only the qualities 2 to 5 have colours of their own.</summary>
    public static Color GetQualityColor(int quality) => GetConfigColor(quality is >= 2 and <= 5 ? Common + quality - 1 : Common);

    public static Color GetConfigColor(ConfigEnum.CfgColor color) => ConfigBuilder.commonColor[color];
}
