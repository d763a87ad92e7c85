namespace Engine.Assets;

/// <summary>
/// Base of settings and lists that designers write as JSON. The file names the class in "$type" and then its fields, including private
/// ones. Fields that hold assets are set by their addresses.
/// </summary>
public abstract class DataAsset
{
    public string Address { get; internal set; } = "";

    /// <summary>Lists the classes that data files can name, so that the first file doesn't have to. Can be called on any thread.</summary>
    public static void FindTypes() => DataTypes.FindAll();

    /// <summary>
    /// Creates the asset. <paramref name="fill"/> sets its fields and must be called once the context has loaded all assets that they refer
    /// to.
    /// </summary>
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
