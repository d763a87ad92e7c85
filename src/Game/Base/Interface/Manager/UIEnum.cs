namespace Veyra.Base.Interface;

public static class UIEnum
{
    /// <summary>The surfaces on which panels are shown: the screen, the phone and the tablet in the player's hand.</summary>
    public enum UIRoot { Plane, Phone, Pad }

    /// <summary>Layers of panels, from the bottom to the top.</summary>
    public enum UILayer { Hud, Full, Pop, Float, Debug }

    /// <summary>
    /// How panels affect each other. Normal panels are independent, single panels wait until the previous one is closed, and a panel on the
    /// stack freezes the one below it.
    /// </summary>
    public enum UIShowMode { Normal, Single, Stack }
}
