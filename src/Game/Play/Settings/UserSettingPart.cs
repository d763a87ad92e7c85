namespace Veyra.Play.Settings;

/// <summary>Base class for a group of settings. It holds two copies: the saved one and one with changes that are being previewed.</summary>
public abstract class UserSettingPart<T> where T : class
{
    protected T setting = null!, newSetting = null!;

    /// <summary>Sets the saved copy. Applied changes are written into this object.</summary>
    public void AllocateSetting(T part)
    {
        setting = part;
        Undo();
    }

    /// <summary>Discards the previewed changes. Their effect on sound or picture remains until the next preview.</summary>
    public void Undo() => newSetting = Copy(setting);

    public bool IsDirty() => !setting.Equals(newSetting);

    public abstract void Apply();

    protected abstract T Copy(T part);
}
