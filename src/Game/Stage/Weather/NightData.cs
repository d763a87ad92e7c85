namespace Veyra.Stage.Weather;

/// The hours from which and until which a group of lights is on, also over midnight.
public sealed class NightData
{
    /// "Signs" or "Shops".
    public string strLayer = "";

    public float fTimeStart, fTimeEnd;

    internal bool IsActive(float hour) => fTimeStart <= fTimeEnd ? hour > fTimeStart
        && hour < fTimeEnd : hour > fTimeStart || hour < fTimeEnd;
}
