using Engine.Assets;
using Engine.Interface;
using static Veyra.Base.Interface.UIEnum;
using MLog = Core.Logging.MLog;

namespace Veyra.Base.Interface;

public sealed partial class UIManager
{
    /// <summary>
    /// Names of the panels. They are cached, because they are needed in each frame and <c>ToString</c> would have to find them again after
    /// a garbage collection.
    /// </summary>
    static readonly Dictionary<PanelEnum, string> names =
        Enum.GetValues<PanelEnum>().ToDictionary(static name => name, static name => name.ToString());

    readonly Dictionary<string, PanelLoadingState> panelLoadingStates = [];
    int openings;

    /// <summary>
    /// Opens a panel. Returns null if that fails or the panel is closed in the meantime. If it is already open, it is returned as it is.
    /// </summary>
    public static async Task<T?> Open<T>(bool showPanel = true) where T : UIPanel, new() => await p_instance!.Open(new T(), showPanel) as T;

    public static Task Close(PanelEnum panelName, bool waitHide = true) => p_instance!.Close(panelName.ToString(), waitHide);

    /// <summary>Closes a panel that has no name in <see cref="PanelEnum"/>.</summary>
    public static Task Close(UIPanel panel, bool waitHide = true) => p_instance!.Close(panel.InfoName, waitHide);

    public static Task Show(PanelEnum panelName) => p_instance!.Find(panelName.ToString())?.Show() ?? Task.CompletedTask;

    public static Task Hide(PanelEnum panelName) => p_instance!.Find(panelName.ToString())?.Hide() ?? Task.CompletedTask;

    public static bool TryGetPanel<T>(PanelEnum panelName, out T? panel) where T : UIPanel =>
        (panel = p_instance?.Find(names[panelName]) as T) != null;

    /// <summary>Returns whether a panel is open or will be in a moment.</summary>
    public static bool IsOpen(PanelEnum panelName) =>
        p_instance is { } manager && (manager.panelLoadingStates.ContainsKey(names[panelName]) || manager.Find(names[panelName]) != null);

    /// <summary>Loads the files of a panel, so that it can later be opened without waiting.</summary>
    public static async Task PreloadPanel(PanelEnum panelName)
    {
        if (p_instance!.panelsInfo.TryGetValue(panelName.ToString(), out var info))
            await LoadFiles(info.name, info.ViewPath, info.folder, info.motions, info.particles, ", check resource or ui config.");
        else
            LogNoConfig(panelName.ToString());
    }

    /// <summary>Loads the files of the given panels and of all widgets in their folders. Unknown panels are ignored.</summary>
    public static async Task Preload(IEnumerable<PanelEnum> panelNames)
    {
        var manager = p_instance!;
        var known = panelNames.Where(name => manager.panelsInfo.ContainsKey(name.ToString())).ToArray();
        var folders = known.Select(name => manager.panelsInfo[name.ToString()].folder).ToHashSet();
        await Task.WhenAll(known.Select(PreloadPanel));
        await Task.WhenAll(manager.widgetsInfo.Values.Where(widget => folders.Contains(widget.folder))
            .Select(widget => manager.Preload(widget.name)));
    }

    public static void OpenPanel(string panelName)
    {
        if (Enum.TryParse<PanelEnum>(panelName, out var name) && UIFactory.GetPanel(name) is { } panel)
            p_instance!.Open(panel, true).Forget();
        else
            MLog.Error?.Log(LogModule.UI + "UI --- Could not find the panel of " + panelName + ".");
    }

    /// <summary>Returns whether the panel's class and document exist.</summary>
    public static bool HasPanel(PanelEnum panelName) =>
        p_instance!.panelsInfo.ContainsKey(panelName.ToString()) && UIFactory.HasPanel(panelName);

    /// <summary>Opens a panel, or closes it if it is open.</summary>
    public static void TogglePanel(PanelEnum panelName)
    {
        if (p_instance!.Find(panelName.ToString()) != null)
            Close(panelName).Forget();
        else
            OpenPanel(panelName.ToString());
    }

    /// <summary>Goes back one step in the panel that was opened last. Returns false if no open panel can be left.</summary>
    public static bool GoBack() =>
        p_instance!.curPanelDict.Values.SelectMany(static layers => layers).SelectMany(static panels => panels)
            .Where(static panel => panel.IsOnScreen).OrderByDescending(static panel => panel.openedAs).ToArray()
            .Any(static panel => panel.GoBack());

    /// <summary>Closes all panels of a layer of the screen, also those that are still opening.</summary>
    public static Task CloseLayer(UILayer layer, params PanelEnum[] except)
    {
        var manager = p_instance!;
        var opening = manager.panelLoadingStates.Keys.Where(name =>
            manager.panelsInfo[name] is { root: UIRoot.Plane } info && info.layer == layer);
        return Task.WhenAll(manager.curPanelDict[UIRoot.Plane][(int)layer].Select(static panel => panel.InfoName).Reverse().Concat(opening)
            .Except(except.Select(static name => names[name])).ToArray().Select(name => manager.Close(name, waitHide: true)));
    }

    async Task<UIPanel?> Open(UIPanel panel, bool showPanel)
    {
        var name = panel.InfoName;
        if (!panelsInfo.TryGetValue(name, out var info))
        {
            LogNoConfig(name);
            return null;
        }
        // Several requests for a panel open it only once. If the panel was closed while it was opening, waits until that is done.
        while (panelLoadingStates.TryGetValue(name, out var running))
        {
            var opened = await running.loadingTask.Task;
            if (!running.pendingClose)
                return opened;
        }
        if (Find(name) is { } listed)
        {
            MLog.Debug?.Log(LogModule.UI + "UI --- The panel " + name + " is already opened.");
            return listed;
        }
        var state = panelLoadingStates[name] = new PanelLoadingState();
        UIPanel? result = null;
        try
        {
            panel.info = info;
            result = await Build(panel, state) ? panel : null;
        }
        finally
        {
            // Always remove the state, so that the panel can be opened again and no other request waits forever.
            panelLoadingStates.Remove(name);
            if (result == null && panel.RootElement != null)
                RemoveFromRootView(info, panel.RootElement);
            if (result != null)
            {
                AddToAndSortCurPanels(ListOf(info), panel);
                panel.openedAs = ++openings;
            }
            state.loadingTask.SetResult(result);
        }
        if (result == null)
            return null;
        if (showPanel)
            ShowByMode(panel);
        EventManager.SendEvent(InterfaceEvents.PanelOpen, name);
        ClientOperationUtility.AddOperation(ClientOperationEnum.OpenUIPanel, (int)panel.Name);
        return panel;
    }

    /// <summary>Creates the content of a panel. Returns false if the panel was closed in the meantime or a file is missing.</summary>
    async Task<bool> Build(UIPanel panel, PanelLoadingState state)
    {
        var info = panel.info;
        try
        {
            var files = await LoadFiles(info.name, info.ViewPath, info.folder, info.motions, info.particles,
                ", check resource or ui config.");
            if (state.pendingClose)
                return false;
            panel.RootElement = Layouts.Get(info.ViewPath).Make();
            panel.RootElement.Name = info.name;
            SetFillScreenStyle(panel.RootElement);
            CheckPanelSafeArea(panel.RootElement);
            AddToRootView(info, panel.RootElement);
            panel.InitFiles(files);
        }
        catch (Exception exception)
        {
            MLog.Error?.Log(LogModule.UI + "UI --- Exception when opening panel " + info.name + ": " + exception.Message);
            return false;
        }
        try
        {
            await panel.Open();
        }
        catch
        {
            Clean(panel);
            throw;
        }
        MLog.Debug?.Log(LogModule.UI + "UI --- Open panel " + info.name + ".");
        if (state.pendingClose)
            Clean(panel);
        return !state.pendingClose;
    }

    async Task Close(string name, bool waitHide)
    {
        if (panelLoadingStates.TryGetValue(name, out var state))
        {
            state.pendingClose = true;
            return;
        }
        if (Find(name) is not { } panel)
            return;
        var hiding = HideByMode(panel);
        if (waitHide)
            await hiding;
        else
            hiding.Forget();
        // The panel may have been closed by another call in the meantime.
        if (!waitingCloseSet.Contains(panel) && ListOf(panel.info).Contains(panel))
            End(panel);
    }

    void End(UIPanel panel)
    {
        Clean(panel);
        RemoveFromRootView(panel.info, panel.RootElement!);
        waitingCloseSet.Add(panel);
        EventManager.SendEvent(InterfaceEvents.PanelClosed, panel.InfoName);
        ClientOperationUtility.AddOperation(ClientOperationEnum.CloseUIPanel, (int)panel.Name);
    }

    /// <summary>Closes a panel and removes its widgets, which would go on listening to events otherwise.</summary>
    static void Clean(UIPanel panel)
    {
        var name = panel.InfoName;
        Try(panel.Close, "close");
        Try(panel.Clear, "clear");

        void Try(Action step, string word)
        {
            try
            {
                step();
                MLog.Debug?.Log(LogModule.UI + "UI -- " + (word == "close" ? "Close" : "Clear") + " Panel " + name + ".");
            }
            catch (Exception exception)
            {
                MLog.Error?.Log(LogModule.UI + "UI --- Error when " + word + " panel " + name + ": " + exception.Message + ".");
            }
        }
    }

    /// <summary>Reopens the panel of a document that was changed while the game runs from its sources.</summary>
    async Task Reopen(string document)
    {
        var panel = curPanelDict.Values.SelectMany(layers => layers).SelectMany(panels => panels)
            .FirstOrDefault(panel => panel.info.ViewPath == document);
        if (panel == null)
            return;
        var wasShown = panel.isShow;
        await Close(panel.InfoName, waitHide: true);
        await Open((UIPanel)Activator.CreateInstance(panel.GetType())!, wasShown);
    }

    /// <summary>Returns an open panel, or null. Panels that are removed at the end of this frame don't count.</summary>
    UIPanel? Find(string name)
    {
        if (panelsInfo.TryGetValue(name, out var info))
            foreach (var panel in ListOf(info))
                if (panel.InfoName == name && !waitingCloseSet.Contains(panel))
                    return panel;
        return null;
    }

    /// <summary>
    /// Loads the files of a panel or widget. Throws if the document is missing. Missing motions and particles are left out.
    /// </summary>
    static async Task<UnitFiles> LoadFiles(string name, string document, string folder, string[]? motions, string[]? particles,
        string advice)
    {
        if (!LoaderManager.ContainsKey(document))
            throw new LoaderException($"UI --- The '{name}' uxml asset doesn't exist{advice}");
        var motionLoads = Load<UIMotionSO>("Motion", motions, ".asset");
        var particleLoads = Load<Template>("Particle", particles, ".prefab");
        await LoaderManager.LoadAssetAsync<TextAsset>(document, 100);
        Layouts.Prepare(document);
        return new UnitFiles([.. (await motionLoads).OfType<UIMotionSO>()], [.. (await particleLoads).OfType<Template>()]);

        Task<T?[]> Load<T>(string kind, string[]? names, string ending) where T : class =>
            Task.WhenAll((names ?? []).Select(file =>
                LoaderManager.LoadAssetAsync<T>(UIPath.Of(folder, $"{name}{kind}/{file}", ending), 100)));
    }

    static void LogNoConfig(string name) => MLog.Error?.Log(LogModule.UI + "UI --- Could not find the config of " + name + ".");
}
