namespace Veyra.Base.Interface;

/// <summary>Names of the languages as used by the store.</summary>
public static class SteamLanguage
{
    public const string English = "english", SimplifiedChinese = "schinese", TraditionalChinese = "tchinese";
}
