using Engine.Interface;

namespace Veyra.Base.Interface;

public sealed partial class UIManager
{
    /// <summary>Loaded files of widgets, by name. These widgets can be created at once.</summary>
    readonly Dictionary<string, UnitFiles> widgetFiles = [];

    /// <summary>Creates a widget. Returns null if a file is missing. The caller must add it to a panel and destroy it.</summary>
    public static async Task<T?> CreateWidget<T>() where T : UIWidget, new() => await p_instance!.Create(new T()) as T;

    public static Task<UIWidget?> CreateWidget(Type widgetType) => p_instance!.Create((UIWidget)Activator.CreateInstance(widgetType)!);

    /// <summary>Creates a widget at once. Returns null if its files weren't loaded before.</summary>
    public static T? CreateWidgetSync<T>() where T : UIWidget, new()
    {
        var widget = new T();
        if (!p_instance!.widgetFiles.TryGetValue(widget.InfoName, out var files))
        {
            MLog.Error?.Log(LogModule.UI + "UI --- The widget " + widget.InfoName + " has not been preloaded.");
            return null;
        }
        p_instance.Prepare(widget, files);
        widget.Create().Forget();
        return widget;
    }

    public static Task PreloadWidget(WidgetEnum widgetName) => p_instance!.Preload(widgetName.ToString());

    /// <summary>Loads the files of a widget that has no name in <see cref="WidgetEnum"/>.</summary>
    public static Task PreloadWidget<T>() where T : UIWidget, new() => p_instance!.Preload(new T().InfoName);

    async Task<UnitFiles?> Preload(string name)
    {
        if (widgetFiles.TryGetValue(name, out var files))
            return files;
        if (!widgetsInfo.TryGetValue(name, out var info))
        {
            LogNoConfig(name);
            return null;
        }
        return widgetFiles[name] = await LoadFiles(name, info.ViewPath, info.folder, info.motions, info.particles, "");
    }

    async Task<UIWidget?> Create(UIWidget widget)
    {
        try
        {
            if (await Preload(widget.InfoName) is not { } files)
                return null;
            Prepare(widget, files);
        }
        catch (LoaderException exception)
        {
            MLog.Error?.Log(LogModule.UI + "UI --- " + exception.info);
            return null;
        }
        await widget.Create();
        return widget;
    }

    void Prepare(UIWidget widget, in UnitFiles files)
    {
        widget.info = widgetsInfo[widget.InfoName];
        widget.RootElement = Layouts.Get(widget.info.ViewPath).Make();
        widget.RootElement.Name = widget.info.name;
        widget.InitFiles(files);
    }
}
