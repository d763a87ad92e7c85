namespace Veyra.Framework.UI;

public enum EGameLanguage { English = 1, SimplifiedChinese, TraditionalChinese }
