using Engine.Assets;

namespace Engine;

sealed class TemplateLoader : IAssetLoader
{
    public const string KindName = "template";

    public string Kind => KindName;

    public Type AssetType => typeof(Template);

    public object Placeholder => Template.Missing;

    public object Load(AssetFile file) => Template.Read(file.Address, file.ReadAll(), file);
}
