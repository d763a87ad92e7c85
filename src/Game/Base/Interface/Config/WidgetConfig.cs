/*
 * Describes a widget and derives its asset paths from folder and name.
 */
namespace Veyra.Base.Interface;

public class WidgetConfig
{
    public string name = "";
    public List<string> effects = [];
    public string folder = "";

    public string GetViewPath() => $"UI/Group/{folder}/{name}.uxml";

    /// <summary>
    /// Folder "A", name "B" and effect "C" give UI/Group/A/BMotion/C.prefab.
    /// </summary>
    public List<string> GetEffects() => [.. effects.Select(effect => $"UI/Group/{folder}/{name}Motion/{effect}.prefab")];
}
