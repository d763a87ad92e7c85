namespace Veyra.Play.Settings;

/// <summary>One group of settings in two copies: the stored values and the ones being previewed.</summary>
public abstract class UserSettingPart<T> where T : class
{
    protected T setting = null!, newSetting = null!;

    /// <summary>Sets the stored values. Applying settings changes this object.</summary>
    public void AllocateSetting(T part)
    {
        setting = part;
        Undo();
    }

    /// <summary>Discards the previewed values. Doesn't restore the sound or picture that they have changed.</summary>
    public void Undo() => newSetting = Copy(setting);

    public bool IsDirty() => !setting.Equals(newSetting);

    public abstract void Apply();

    protected abstract T Copy(T part);
}
