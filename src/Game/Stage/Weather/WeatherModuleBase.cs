using Engine.Drawing;

namespace Veyra.Stage.Weather;

/// One thing that the weather does.
public abstract class WeatherModuleBase
{
    /// Changes the light of the hour, or anything else, to what the weather is now.
    public abstract void Tick(in WeatherMoment weather, ref Daylight light);

    public virtual void Dispose() { }
}
