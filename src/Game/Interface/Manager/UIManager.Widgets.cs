using Engine;
using Engine.Interface;
using Veyra.Framework.Manager;
using Veyra.MLogRuntime;

namespace Veyra.Framework.UI;

public sealed partial class UIManager
{
    /// What can be made at once: the motions of each widget whose files have been loaded.
    readonly Dictionary<string, UIMotionSO[]> _widgetMotionCache = [];

    /// Null when a file is missing. The widget hangs nowhere yet and belongs to who asked.
    public static async Task<T?> CreateWidget<T>() where T : UIWidget, new() => await p_instance!.Create(new T()) as T;

    public static Task<UIWidget?> CreateWidget(Type widgetType) => p_instance!.Create((UIWidget)Activator.CreateInstance(widgetType)!);

    /// Without any waiting, from files that were loaded before.
    public static T? CreateWidgetSync<T>() where T : UIWidget, new()
    {
        var widget = new T();
        if (!p_instance!._widgetMotionCache.TryGetValue(widget.InfoName, out var motions))
        {
            MLog.Error?.Log(LogModule.UI + "UI --- The widget " + widget.InfoName + " has not been preloaded.");
            return null;
        }
        p_instance.Prepare(widget, motions);
        widget.Create().Forget();
        return widget;
    }

    public static Task PreloadWidget(WidgetEnum widgetName) => p_instance!.Preload(widgetName.ToString());

    /// For widgets that have no name of their own.
    public static Task PreloadWidget<T>() where T : UIWidget, new() => p_instance!.Preload(new T().InfoName);

    async Task<UIMotionSO[]?> Preload(string name)
    {
        if (_widgetMotionCache.TryGetValue(name, out var motions))
            return motions;
        if (!_widgetsInfo.TryGetValue(name, out var info))
        {
            LogNoConfig(name);
            return null;
        }
        return _widgetMotionCache[name] = await LoadFiles(name, info.ViewPath, info.folder, info.motions, "");
    }

    async Task<UIWidget?> Create(UIWidget widget)
    {
        try
        {
            if (await Preload(widget.InfoName) is not { } motions)
                return null;
            Prepare(widget, motions);
        }
        catch (LoaderException exception)
        {
            MLog.Error?.Log(LogModule.UI + "UI --- " + exception.info);
            return null;
        }
        await widget.Create();
        return widget;
    }

    void Prepare(UIWidget widget, UIMotionSO[] motions)
    {
        widget.info = _widgetsInfo[widget.InfoName];
        widget.RootElement = Layouts.Get(widget.info.ViewPath).Make();
        widget.RootElement.Name = widget.info.name;
        if (motions.Length > 0)
            widget.InitMotionAsset(motions);
    }
}
