namespace Veyra.Base.Interface;

public static class UIEnum
{
    /// The screen, the phone in the hand, the pad.
    public enum UIRoot { Plane, Phone, Pad }

    /// Later ones lie above.
    public enum UILayer { Hud, Full, Pop, Float, Debug }

    /// Normal panels keep to themselves; of the single ones the next waits for the last; one of a stack freezes the one below.
    public enum UIShowMode { Normal, Single, Stack }
}
