using System.Reflection;

namespace Veyra.Base.Interface;

/// <summary>
/// Creates panels and widgets by name. A panel's class is named like the panel with the suffix "Panel", a widget's class like the widget.
/// </summary>
public static class UIFactory
{
    static readonly Dictionary<string, Type> classes = FindClasses();

    public static bool HasPanel(PanelEnum panelEnum) => classes.ContainsKey($"{panelEnum}Panel");

    /// <summary>Creates a panel, or returns null if its class doesn't exist.</summary>
    public static UIPanel? GetPanel(PanelEnum panelEnum) => Make($"{panelEnum}Panel") as UIPanel;

    public static UIWidget? GetWidget(WidgetEnum widgetEnum) => Make($"{widgetEnum}") as UIWidget;

    /// <summary>Searches all loaded assemblies that refer to this one, because the panels are defined there.</summary>
    static Dictionary<string, Type> FindClasses()
    {
        var own = typeof(UIFactory).Assembly.GetName().Name;
        return AppDomain.CurrentDomain.GetAssemblies().Where(part => part.GetReferencedAssemblies().Any(reference => reference.Name == own))
            .SelectMany(static part => part.GetTypes()).Where(static type => type.IsSubclassOf(typeof(UIUnit)) && !type.IsAbstract)
            .DistinctBy(static type => type.Name).ToDictionary(static type => type.Name);
    }

    static object? Make(string name) => classes.TryGetValue(name, out var type) ? Activator.CreateInstance(type) : null;
}
