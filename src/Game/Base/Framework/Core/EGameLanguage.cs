namespace Veyra.Base.Framework;

/// Auto is that of the machine. The player chooses one of the others.
public enum EGameLanguage { Auto, English, SimplifiedChinese, TraditionalChinese }
