namespace Veyra.Base.Interface;

/// Languages as the store names them.
public static class SteamLanguage
{
    public const string English = "english", SimplifiedChinese = "schinese", TraditionalChinese = "tchinese";
}
