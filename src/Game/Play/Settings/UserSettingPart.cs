namespace Veyra.Play.Settings;

/// One part of the settings in two copies: as it is kept, and as it is being tried out.
public abstract class UserSettingPart<T> where T : class
{
    protected T setting = null!, newSetting = null!;

    /// The part as it is kept; what is applied changes it in place.
    public void AllocateSetting(T part)
    {
        setting = part;
        Undo();
    }

    /// The sound or picture that was tried out stays until it is tried out again.
    public void Undo() => newSetting = Copy(setting);

    public bool IsDirty() => !setting.Equals(newSetting);

    public abstract void Apply();

    protected abstract T Copy(T part);
}
