using System.Reflection;

namespace Veyra.Base.Interface;

/// Makes panels and widgets from their names. The class of a panel is its name and "Panel", that of a widget its name.
public static class UIFactory
{
    static readonly Dictionary<string, Type> classes = FindClasses();

    public static bool HasPanel(PanelEnum panelEnum) => classes.ContainsKey($"{panelEnum}Panel");

    /// Null where the game has no such class.
    public static UIPanel? GetPanel(PanelEnum panelEnum) => Make($"{panelEnum}Panel") as UIPanel;

    public static UIWidget? GetWidget(WidgetEnum widgetEnum) => Make($"{widgetEnum}") as UIWidget;

    /// In all of the game that is loaded: the screens lie above.
    static Dictionary<string, Type> FindClasses()
    {
        var own = typeof(UIFactory).Assembly.GetName().Name;
        return AppDomain.CurrentDomain.GetAssemblies().Where(part => part.GetReferencedAssemblies().Any(reference => reference.Name == own))
            .SelectMany(static part => part.GetTypes()).Where(static type => type.IsSubclassOf(typeof(UIUnit)) && !type.IsAbstract)
            .DistinctBy(static type => type.Name).ToDictionary(static type => type.Name);
    }

    static object? Make(string name) => classes.TryGetValue(name, out var type) ? Activator.CreateInstance(type) : null;
}
