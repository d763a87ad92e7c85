using Engine.Interface;

namespace Veyra.Play.Hud;

/// <summary>Hides elements that are only there to be clicked while the cursor is hidden, so that the view is clear.</summary>
static class RestingHud
{
    internal static bool IsResting => !CursorManager.CursorVisible && Define.platformType == EPlatformType.Standalone;

    /// <summary>Updates a panel's class "resting". The panel's style sheet decides which elements it hides.</summary>
    internal static void Update(Element panel) => panel.SetClass("resting", IsResting);
}
