using Veyra.Config;

namespace Veyra.Base.Interface;

public static class ColorEx
{
    const ConfigEnum.CfgColor Common = (ConfigEnum.CfgColor)56;

    public static Color FromByteValues(byte r, byte g, byte b, byte a = 255) => new(r / 255f, g / 255f, b / 255f, a / 255f);

    /// <summary>Parses a colour. Returns white if the text isn't one.</summary>
    public static Color FromHex(string hexString) => Color.TryParse(hexString, out var color) ? color : Color.White;

    public static Color FromHex(string hexString, float alpha) => FromHex(hexString).WithAlpha(alpha);

    /// <summary>Returns the colour of an item's quality. Only the qualities 2 to 5 have colours of their own.</summary>
    public static Color GetQualityColor(int quality) => GetConfigColor(quality is >= 2 and <= 5 ? Common + quality - 1 : Common);

    public static Color GetConfigColor(ConfigEnum.CfgColor color) => ConfigBuilder.commonColor[color];
}
