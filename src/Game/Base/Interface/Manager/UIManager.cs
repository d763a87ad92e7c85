/*
 * Builds the surfaces of the interface and keeps the tables that the other parts of the manager
 * work on. OnInit creates a root view for each surface, with an element and a panel list for each
 * layer, and then reads the layout index that Open and the widget methods look names up in. After
 * that, OnUpdate and OnLateUpdate pass the frame on to the open panels. A closed panel loses its
 * element at once but stays listed, marked in waitingCloseSet, until OnLateUpdate removes it. The
 * static members reach all this through p_instance, so the manager must exist before most of them
 * are used.
 */
using System.Text.Json.Serialization;
using System.Text.Json;
using Engine.Assets;
using Engine.Drawing;
using Engine.Interface;
using static Veyra.Base.Interface.UIEnum;

namespace Veyra.Base.Interface;

/// <summary>Manages the surfaces of the interface, their layers and all open panels.</summary>
public sealed partial class UIManager : BaseManager<UIManager>
{
    public const string SafeArea = "safeArea";

    /// <summary>
    /// WidgetInfo holds its data in public fields, which the serializer skips without
    /// IncludeFields. The converter lets the index give enum values by name.
    /// </summary>
    static readonly JsonSerializerOptions indexFormat = new() { IncludeFields = true, Converters = { new JsonStringEnumConverter() } };

    /// <summary>
    /// Resolutions of the phone and the tablet, which are drawn onto objects in the player's hand. Texts on the phone are larger, because
    /// it is small.
    /// </summary>
    static readonly Dictionary<UIRoot, (int Width, int Height, int CanvasHeight)> pictures = new()
        { [UIRoot.Phone] = (512, 944, 472), [UIRoot.Pad] = (1280, 800, 800) };

    readonly Dictionary<string, PanelInfo> panelsInfo = [];
    readonly Dictionary<string, WidgetInfo> widgetsInfo = [];
    /// <summary>
    /// For each surface, an array of lists indexed by the value of UILayer. Each list is sorted by
    /// ascending order, so later panels are in front.
    /// </summary>
    readonly Dictionary<UIRoot, List<UIPanel>[]> curPanelDict = [];
    readonly Dictionary<UIRoot, Root> rootViewDict = [];
    readonly Dictionary<UIRoot, SceneObject> rootDict = [];
    /// <summary>
    /// Elements of the layers, indexed like the arrays of curPanelDict. Both rely on the values of
    /// UILayer running from 0 without gaps.
    /// </summary>
    readonly Dictionary<UIRoot, Element[]> layerDict = [];

    /// <summary>
    /// Closed panels. They leave their lists at the end of the frame, so that the lists can be enumerated while panels are closed.
    /// </summary>
    readonly HashSet<UIPanel> waitingCloseSet = [];

    bool isInit;

    /// <summary>
    /// False as well while there is no manager yet.
    /// </summary>
    public static bool IsInit => p_instance?.isInit == true;

    public static int CanvasHeight => MuiUtil.CanvasHeight;

    /// <summary>
    /// Rounded up, so a width of 1706.7 gives 1707.
    /// </summary>
    public static int CanvasWidth => (int)MathF.Ceiling(MuiUtil.CanvasSize.X);

    /// <summary>
    /// Distance of panels from the left and right edges of the screen. Always 0 in a window, which has no rounded corners or cameras.
    /// </summary>
    public static int SafePadding { get; set; }

    public static SceneObject? MgrRoot { get; private set; }

    public static SceneObject? EffectRoot { get; private set; }

    public static SceneObject? ParticleRoot { get; private set; }

    /// <summary>
    /// These are the live lists. Until the end of the frame they can still contain panels that were
    /// closed in it.
    /// </summary>
    public static IReadOnlyDictionary<UIRoot, List<UIPanel>[]> CurPanelDict => p_instance!.curPanelDict;

    public static IReadOnlyDictionary<UIRoot, SceneObject> RootDict => p_instance!.rootDict;

    public static IReadOnlyDictionary<UIRoot, Root> RootViewDict => p_instance!.rootViewDict;

    public static Root RootView => p_instance!.rootViewDict[UIRoot.Plane];

    /// <summary>
    /// Hides only the layer's element: its panels stay open and are still updated. For the Hud
    /// layer, ShowHud sets the flag anew whenever a full-screen panel is added or removed.
    /// </summary>
    public static void HideLayer(UILayer layer, UIRoot root) => LayerOf(root, layer).IsShown = false;

    public static void ShowLayer(UILayer layer, UIRoot root) => LayerOf(root, layer).IsShown = true;

    public static void HideAllLayer(UIRoot root)
    {
        foreach (var layer in p_instance!.layerDict[root])
            layer.IsShown = false;
    }

    public static void ShowAllLayer(UIRoot root)
    {
        foreach (var layer in p_instance!.layerDict[root])
            layer.IsShown = true;
    }

    /// <summary>Hides everything that would cover the loading screen, or shows it again.</summary>
    public static void HandleLoading(bool isLoading)
    {
        // The Float layer is switched as a whole, but the Pop layer panel by panel, because the
        // PopUp panel has to stay as it is.
        LayerOf(UIRoot.Plane, UILayer.Float).IsShown = !isLoading;
        foreach (var panel in p_instance!.curPanelDict[UIRoot.Plane][(int)UILayer.Pop])
            if (panel.Name != PanelEnum.PopUp)
                (isLoading ? panel.Hide() : panel.Show()).Forget();
    }

    /// <summary>Blocks all mouse input for the panels below.</summary>
    public static void EnableFloatMask() => LayerOf(UIRoot.Plane, UILayer.Float).Picking = Picking.Position;

    public static void DisableFloatMask() => LayerOf(UIRoot.Plane, UILayer.Float).Picking = Picking.Ignore;

    /// <summary>
    /// The roots come first and isInit last, so IsInit becomes true only when the surfaces and the
    /// index are both ready. If the index can't be loaded, the exception leaves it false.
    /// </summary>
    protected override async Task OnInit()
    {
        MakeRoots();
        await LoadUIConfig();
        Layouts.Changed += OnLayoutChanged;
        isInit = true;
    }

    protected override void OnUpdate(float deltaTime) => ForEachPanel(static panel => panel.Update(Time.Delta));

    protected override void OnLateUpdate()
    {
        // Runs before the removal below, so that panels closed during these calls also leave their
        // lists in this frame.
        ForEachPanel(static panel => panel.LateUpdate());
        foreach (var panel in waitingCloseSet)
            ListOf(panel.info).Remove(panel);
        waitingCloseSet.Clear();
    }

    void ForEachPanel(Action<UIPanel> call)
    {
        foreach (var layers in curPanelDict.Values)
            foreach (var panels in layers)
                for (var i = 0; i < panels.Count; i++)
                    if (!waitingCloseSet.Contains(panels[i]))
                        Faults.Guard(panels[i], call);
    }

    protected override void OnShutdown()
    {
        // Without this, the event would keep the manager referenced and go on calling Reopen after
        // the shutdown.
        Layouts.Changed -= OnLayoutChanged;
        foreach (var root in rootViewDict.Values)
            Roots.Hide(root);
        MgrRoot.Alive()?.Destroy();
    }

    void OnLayoutChanged(string document) => Reopen(document).Forget();

    static Element LayerOf(UIRoot root, UILayer layer) => p_instance!.layerDict[root][(int)layer];

    List<UIPanel> ListOf(in PanelInfo info) => curPanelDict[info.root][(int)info.layer];

    async Task LoadUIConfig()
    {
        var file = await LoaderManager.LoadAssetAsync<TextAsset>(UIPath.UIInfoPath)
            ?? throw new FileNotFoundException($"There is no layout index, {UIPath.UIInfoPath}: build the content.");
        // Runs in the background, because the first request of each type compiles code.
        foreach (var folder in await Task.Run(() => JsonSerializer.Deserialize<FolderInfo[]>(file.Bytes, indexFormat)!))
        {
            // Add throws on a name that is already there, so names must be unique among all
            // panels, and likewise among all widgets. A folder may lack either list.
            foreach (var panel in folder.panels ?? [])
                panelsInfo.Add(panel.name, panel);
            foreach (var widget in folder.widgets ?? [])
                widgetsInfo.Add(widget.name, widget);
        }
    }

    void MakeRoots()
    {
        // Has to exist first, because MakeObject attaches the other objects to it.
        MgrRoot = new SceneObject("[MuiManager]");
        foreach (var root in Enum.GetValues<UIRoot>())
        {
            rootDict[root] = MakeObject($"{root}Root");
            // The phone and the tablet draw into their own render targets. The screen has no entry
            // in pictures and gets a root without a target.
            var view = pictures.TryGetValue(root, out var size)
                ? new Root { Name = $"UI - {root}", CanvasHeight = size.CanvasHeight,
                    Target = new RenderTarget(size.Width, size.Height, $"{root}") }
                : new Root { Name = $"UI - {root}" };
            view.AddSheet(Layouts.Sheet("UI/Common.css"));
            if (Define.platformType == EPlatformType.Mobile)
            {
                view.AddSheet(Layouts.Sheet("UI/Touch.css"));
                view.AddClass("touch");
            }
            rootViewDict[root] = view;
            // Layers are added from Hud to Debug, which sets both their index in the array and
            // their order in the view.
            layerDict[root] = [.. Enum.GetValues<UILayer>().Select(layer => MakeLayer(view, layer))];
            curPanelDict[root] = [.. Enum.GetValues<UILayer>().Select(_ => new List<UIPanel>())];
            // ShowByMode and HideByMode index these without a check, so every surface needs them,
            // even if empty.
            singleDict[root] = new Queue<UIPanel>();
            panelStackDict[root] = [];
            Roots.Show(view);
        }
        EffectRoot = MakeObject("EffectRoot");
        ParticleRoot = MakeObject("ParticleRoot");
    }

    static SceneObject MakeObject(string name)
    {
        var made = new SceneObject(name);
        made.Transform.SetParent(MgrRoot!.Transform);
        return made;
    }

    static Element MakeLayer(Root root, UILayer layer)
    {
        var element = new Element { Name = layer.ToString() };
        SetFillScreenStyle(element);
        root.Add(element);
        return element;
    }

    /// <summary>
    /// Used for layers and for the roots of panels. Both cover the whole surface, so they ignore
    /// picking; otherwise an empty area would catch the mouse input meant for what lies below.
    /// </summary>
    static void SetFillScreenStyle(Element element)
    {
        element.Style.Position = Position.Absolute;
        element.Style.Width = element.Style.Height = Length.Percent(100);
        element.Picking = Picking.Ignore;
    }

    static void CheckPanelSafeArea(Element panelRoot)
    {
        // The safe area is looked for only among the children of the root's first child. Panels
        // without one are left unchanged.
        if (panelRoot.Children.Count == 0
            || panelRoot.Children[0].Children.FirstOrDefault(child => child.Name == SafeArea) is not { } safeArea)
            return;
        // Read once while the panel is built, so a new SafePadding affects only panels opened
        // later.
        safeArea.Style.MarginLeft = safeArea.Style.MarginRight = SafePadding;
        // The element follows both edges when the window gets wider.
        safeArea.Style.Height = Length.Percent(100);
        safeArea.Style.FlexShrink = safeArea.Style.FlexGrow = 0;
        safeArea.Picking = Picking.Ignore;
    }

    /// <summary>Adds a panel. A full-screen panel hides the HUD of the same surface.</summary>
    void AddToRootView(in PanelInfo info, Element element)
    {
        LayerOf(info.root, info.layer).Add(element);
        // Must follow the change to the layer, because ShowHud counts the children that are there
        // now.
        ShowHud(info);
    }

    /// <summary>
    /// Open also calls this after a failed Build, when the element may not have reached its layer
    /// yet.
    /// </summary>
    void RemoveFromRootView(in PanelInfo info, Element element)
    {
        LayerOf(info.root, info.layer).TryRemove(element);
        ShowHud(info);
    }

    static void ShowHud(in PanelInfo info)
    {
        // With two full-screen panels open, closing one leaves the HUD hidden; it returns with the
        // last.
        if (info.layer == UILayer.Full)
            LayerOf(info.root, UILayer.Hud).IsShown = !HasFullScreen(info.root);
    }

    /// <summary>
    /// Counts elements and not listed panels, so a panel that is still opening or is hidden counts
    /// too.
    /// </summary>
    public static bool HasFullScreen(UIRoot root = UIRoot.Plane) => LayerOf(root, UILayer.Full).Children.Count > 0;
}
