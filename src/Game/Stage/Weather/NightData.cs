namespace Veyra.Stage.Weather;

/// <summary>The hours at which a group of lights is on. They may extend past midnight.</summary>
public sealed class NightData
{
    /// <summary>Name of the group: "Signs" or "Shops".</summary>
    public string strLayer = "";

    public float fTimeStart, fTimeEnd;

    internal bool IsActive(float hour) => fTimeStart <= fTimeEnd ? hour > fTimeStart
        && hour < fTimeEnd : hour > fTimeStart || hour < fTimeEnd;
}
