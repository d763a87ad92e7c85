/*
 * Pairs the GUID of authored content with its path, as one row of EditorSheetInfoConfig.
 */
namespace Veyra.Gameplay.Config;

public sealed class EditorSheetInfoItem
{
    public string Guid = "";
    public string Path = "";
}
