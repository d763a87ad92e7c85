using System.Reflection;

namespace Veyra.Framework.UI;

/// Makes panels and widgets from their names. The class of a panel is its name and "Panel", that of a widget its name.
public static class UIFactory
{
    static readonly Dictionary<string, Type> classes = Assembly.GetExecutingAssembly().GetTypes()
        .Where(type => type.IsSubclassOf(typeof(UIUnit)) && !type.IsAbstract).ToDictionary(type => type.Name);

    public static bool HasPanel(PanelEnum panelEnum) => classes.ContainsKey($"{panelEnum}Panel");

    /// Null where the game has no such class.
    public static UIPanel? GetPanel(PanelEnum panelEnum) => Make($"{panelEnum}Panel") as UIPanel;

    public static UIWidget? GetWidget(WidgetEnum widgetEnum) => Make($"{widgetEnum}") as UIWidget;

    static object? Make(string name) => classes.TryGetValue(name, out var type) ? Activator.CreateInstance(type) : null;
}
