namespace Veyra.Framework.UI;

/// Who never chose one reads Chinese with English beside it.
public enum EGameLanguage { Auto, English, SimplifiedChinese, TraditionalChinese }
