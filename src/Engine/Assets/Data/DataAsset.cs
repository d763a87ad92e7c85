namespace Engine.Assets;

/// Settings and lists that designers write as JSON. The file names the class ("$type") and its fields, private ones too.
/// Fields that hold assets take their addresses.
public abstract class DataAsset
{
    public string Address { get; internal set; } = "";
}
