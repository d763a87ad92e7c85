namespace Engine.Assets;

sealed class DataLoader : IAssetLoader
{
    public const string KindName = "data";

    public string Kind => KindName;

    public Type AssetType => typeof(DataAsset);

    public object Load(AssetFile file)
    {
        var (asset, fill) = Read(DataNode.Parse(file.ReadAll()), file);
        asset.Address = file.Address;
        file.WhenComplete(fill);
        return asset;
    }

    /// The asset without its fields, which may hold other assets, and what fills them in.
    internal static (DataAsset Asset, Action Fill) Read(DataNode root, IDataContext context)
    {
        if (root["$type"] is not { } name)
            throw new DataException(root.Line, "\"$type\" must name the class of this asset");
        var type = DataTypes.Find(name.Text, typeof(DataAsset), name.Line);
        var asset = (DataAsset)Activator.CreateInstance(type, nonPublic: true)!;
        var members = new DataValues(context).ReadMembers(type, root);
        return (asset, () =>
        {
            foreach (var (member, value) in members)
                member.Set(asset, value.For([]));
        });
    }
}
