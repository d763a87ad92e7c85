using Engine.Assets;
using Engine.Interface;
using static Veyra.Base.Interface.UIEnum;
using MLog = Core.Logging.MLog;

namespace Veyra.Base.Interface;

public sealed partial class UIManager
{
    /// Asked in each frame. The runtime's own list is made anew after each collection of garbage.
    static readonly Dictionary<PanelEnum, string> names = Enum.GetValues<PanelEnum>().ToDictionary(static name => name, static name => name.ToString());

    readonly Dictionary<string, PanelLoadingState> panelLoadingStates = [];
    int openings;

    /// Null when it can't be opened or was closed meanwhile. A panel that is open already is not shown again.
    public static async Task<T?> Open<T>(bool showPanel = true) where T : UIPanel, new() => await p_instance!.Open(new T(), showPanel) as T;

    public static Task Close(PanelEnum panelName, bool waitHide = true) => p_instance!.Close(panelName.ToString(), waitHide);

    /// For panels that have no name of their own.
    public static Task Close(UIPanel panel, bool waitHide = true) => p_instance!.Close(panel.InfoName, waitHide);

    public static Task Show(PanelEnum panelName) => p_instance!.Find(panelName.ToString())?.Show() ?? Task.CompletedTask;

    public static Task Hide(PanelEnum panelName) => p_instance!.Find(panelName.ToString())?.Hide() ?? Task.CompletedTask;

    public static bool TryGetPanel<T>(PanelEnum panelName, out T? panel) where T : UIPanel =>
        (panel = p_instance?.Find(names[panelName]) as T) != null;

    /// Loads its files ahead of its first opening, which then needs no frame of waiting.
    public static async Task PreloadPanel(PanelEnum panelName)
    {
        if (p_instance!.panelsInfo.TryGetValue(panelName.ToString(), out var info))
            await LoadFiles(info.name, info.ViewPath, info.folder, info.motions, info.particles, ", check resource or ui config.");
        else
            LogNoConfig(panelName.ToString());
    }

    /// Those that the game has, with all widgets of their folders.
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

    /// Whether the game has this screen yet: its class and its document.
    public static bool HasPanel(PanelEnum panelName) =>
        p_instance!.panelsInfo.ContainsKey(panelName.ToString()) && UIFactory.HasPanel(panelName);

    /// Opens it, or closes it when it is open.
    public static void TogglePanel(PanelEnum panelName)
    {
        if (p_instance!.Find(panelName.ToString()) != null)
            Close(panelName).Forget();
        else
            OpenPanel(panelName.ToString());
    }

    /// One step back from what was opened last. False when nothing is open that one leaves.
    public static bool GoBack() =>
        p_instance!.curPanelDict.Values.SelectMany(static layers => layers).SelectMany(static panels => panels)
            .Where(static panel => panel.IsOnScreen).OrderByDescending(static panel => panel.openedAs).ToArray()
            .Any(static panel => panel.GoBack());

    public static void CloseUIInFullLayer() => CloseLayer(UILayer.Full);

    static void CloseLayer(UILayer layer)
    {
        var panels = p_instance!.curPanelDict[UIRoot.Plane][(int)layer];
        for (var i = panels.Count - 1; i >= 0; i--)
            Close(panels[i]).Forget();
    }

    async Task<UIPanel?> Open(UIPanel panel, bool showPanel)
    {
        var name = panel.InfoName;
        if (!panelsInfo.TryGetValue(name, out var info))
        {
            LogNoConfig(name);
            return null;
        }
        // Of several openings one does the work. One that was closed meanwhile has to end first.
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
            // Whatever happened, nobody waits for ever and the panel can be opened again.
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

    /// False when a close came meanwhile or a file is missing.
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
            panel.Close();
            throw;
        }
        MLog.Debug?.Log(LogModule.UI + "UI --- Open panel " + info.name + ".");
        if (state.pendingClose)
            panel.Close();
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
        // Another close may have been faster.
        if (!waitingCloseSet.Contains(panel) && ListOf(panel.info).Contains(panel))
            End(panel);
    }

    void End(UIPanel panel)
    {
        var name = panel.InfoName;
        Try(panel.Close, "close");
        Try(panel.Clear, "clear");
        RemoveFromRootView(panel.info, panel.RootElement!);
        waitingCloseSet.Add(panel);
        EventManager.SendEvent(InterfaceEvents.PanelClosed, name);
        ClientOperationUtility.AddOperation(ClientOperationEnum.CloseUIPanel, (int)panel.Name);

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

    /// Its document was saved while the game runs from its sources: the panel comes again in its new look.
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

    /// Among those that are open, not those that leave at the end of this frame.
    UIPanel? Find(string name)
    {
        if (panelsInfo.TryGetValue(name, out var info))
            foreach (var panel in ListOf(info))
                if (panel.InfoName == name && !waitingCloseSet.Contains(panel))
                    return panel;
        return null;
    }

    /// Waits for the document and gives the rest. What is missing of that is left out: a motion then ends at once.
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
