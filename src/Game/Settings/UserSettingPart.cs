namespace Veyra.Gameplay.Modules.UserSettings;

/// One part of the settings in two copies: as it is kept, and as it is being tried out.
public abstract class UserSettingPart<T> where T : class
{
    protected T _setting = null!, _newSetting = null!;

    /// The part as it is kept; what is applied changes it in place.
    public void AllocateSetting(T part)
    {
        _setting = part;
        Undo();
    }

    /// The sound or picture that was tried out stays until it is tried out again.
    public void Undo() => _newSetting = Copy(_setting);

    public bool IsDirty() => !_setting.Equals(_newSetting);

    public abstract void Apply();

    protected abstract T Copy(T part);
}
