/*
 * Loads templates and renews one by handing the newer nodes to the existing Template, whose
 * holders then get them in later instances.
 */
using Engine.Assets;

namespace Engine;

sealed class TemplateLoader : IAssetLoader
{
    public string Kind => "template";

    public Type AssetType => typeof(Template);

    public object Placeholder => Template.Missing;

    public object Load(AssetFile file) => Template.Read(file.Address, file.ReadAll(), file);

    public bool TryRenew(object asset, object newer)
    {
        ((Template)asset).Renew((Template)newer);
        return true;
    }
}
