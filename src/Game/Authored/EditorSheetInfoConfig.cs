using Engine.Assets;

namespace Veyra.Gameplay.Config;

/// Where authored content lies, by its GUID.
public sealed class EditorSheetInfoConfig : DataAsset
{
    public EditorSheetInfoItem[] SheetInfo = [];
}
