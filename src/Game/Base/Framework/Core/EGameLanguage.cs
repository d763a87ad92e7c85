namespace Veyra.Base.Framework;

/// <summary>Languages of the game. Auto follows the language of the operating system.</summary>
public enum EGameLanguage { Auto, English, SimplifiedChinese, TraditionalChinese }
