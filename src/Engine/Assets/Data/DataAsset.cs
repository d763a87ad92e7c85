namespace Engine.Assets;

/// Settings and lists that designers write as JSON. The file names the class ("$type") and its fields, private ones too.
/// Fields that hold assets take their addresses.
public abstract class DataAsset
{
    public string Address { get; internal set; } = "";

    /// <summary>Looks up the classes that files may name, ahead of the first file. On any thread.</summary>
    public static void FindTypes() => DataTypes.FindAll();

    /// The asset and what sets its fields, which has to wait until the context has all that they need.
    public static DataAsset Read(ReadOnlySpan<byte> json, IDataContext context, out Action fill)
    {
        var root = DataNode.Parse(json);
        var name = root["$type"] ?? throw new DataException(root.Line, "\"$type\" must name the class of this asset");
        var type = DataTypes.Find(name.Text, typeof(DataAsset), name.Line);
        var asset = (DataAsset)Activator.CreateInstance(type, nonPublic: true)!;
        fill = DataValues.Bind(asset, root, context);
        return asset;
    }
}
