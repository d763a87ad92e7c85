using Engine.Interface;

namespace Veyra.Play.Hud;

/// <summary>Keeps the screen clear while the player plays: what is there to be pressed appears together with the pointer.</summary>
static class RestingHud
{
    internal static bool IsResting => !CursorManager.CursorVisible && Define.platformType == EPlatformType.Standalone;

    /// <summary>Marks a panel, whose sheet says what rests.</summary>
    internal static void Update(Element panel) => panel.SetClass("resting", IsResting);
}
