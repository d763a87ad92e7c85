using Engine.Drawing;

namespace Veyra.Stage.Weather;

/// <summary>Base class of the effects of the weather.</summary>
public abstract class WeatherModuleBase
{
    /// <summary>Applies the current weather to the part of the scene that this effect changes, such as the light.</summary>
    public abstract void Tick(in WeatherMoment weather, ref Daylight light);

    public virtual void Dispose() { }
}
