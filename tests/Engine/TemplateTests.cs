/*
 * Loads templates written as JSON from an in-memory asset source and checks the objects made from
 * them. The constructor opens the store, defines the layer that the templates name and collects
 * log messages, which the tests compare with the expected faults. The nested Switch component, its
 * steps and LampSettings are the targets whose fields the JSON fills. Copies are made either at
 * once with Instantiate or over several steps of the loop with InstantiateAsync.
 */
using System.Numerics;
using Engine.Assets;
using Engine.Drawing;
using Engine;

namespace EngineTests;

public class TemplateTests
{
    /// <summary>
    /// Covers the kinds of values a field can have: number, colours, a path to a child object, a
    /// list whose items choose their class by `$type`, an enum and a reference to another asset.
    /// The asset gone.mesh is never added to the source, so its loading has to fail.
    /// </summary>
    const string Lamp = """
        {
          "name": "Lamp", "tag": "Occludee", "layer": "Sundries", "position": [1, 2, 3],
          "components": [
            {
              "$type": "Switch",
              "brightness": 0.75,
              "colors": ["#FF8000", "#00000080"],
              "bulb": "Arm/Bulb",
              "steps": [{ "$type": "Wait", "seconds": 2 }, { "$type": "Blink", "times": 3 }],
              "mode": "Night",
              "Settings": "settings.asset"
            }
          ],
          "children": [
            { "name": "Arm", "angles": [0, 90, 0], "children": [
                { "name": "Bulb", "active": false, "components": [
                    { "$type": "MeshRenderer", "Mesh": "gone.mesh", "Materials": ["glass.mat"] }] }] }
          ]
        }
        """;

    readonly GameLoop loop = new(new ManualClock());
    readonly MemoryAssets source = new();
    readonly AssetStore store;
    readonly List<string> log = [];

    public TemplateTests()
    {
        store = AssetStore.Open("test", source);
        Layers.Define(19, "Sundries");
        Log.Written += (_, text, _) => log.Add(text);
        source.Add("lamp.prefab", "template", Lamp);
        source.Add("glass.mat", "material", """{ "blend": "Alpha", "colors": { "_BaseColor": "#FF0000" } }""");
        // The asset names itself as `next`, so loading must cope with a cycle and hand out the
        // same object again.
        source.Add("settings.asset", "data", """{ "$type": "LampSettings", "hours": { "On": 19.5 }, "next": "settings.asset" }""");
    }

    [Fact]
    public void A_copy_has_all_fields_before_Awake_runs()
    {
        var template = store.LoadNow("lamp.prefab").Get<Template>()!;
        var lamp = template.Instantiate(new SceneObject("street").Transform);

        Assert.Equal(("Lamp", "Occludee", 19, new Vector3(1, 2, 3)), (lamp.Name, lamp.Tag, lamp.Layer, lamp.Transform.LocalPosition));
        // Arm names no layer in the JSON and takes that of its parent.
        Assert.Equal(19, lamp.Transform.Children[0].Object.Layer);
        var bulb = lamp.Transform.Find("Arm/Bulb")!.Object;
        Assert.False(bulb.IsActive);
        var awake = lamp.Get<Switch>()!;
        Assert.Equal("0.75 Night 2 Wait,Blink Bulb 19.5", awake.SeenInAwake);
        Assert.Same(Mesh.Missing, bulb.Get<MeshRenderer>()!.Mesh);
        Assert.Equal((Blend.Alpha, new Vector4(1, 0, 0, 1)),
            (bulb.Get<MeshRenderer>()!.Material.Blend, bulb.Get<MeshRenderer>()!.Material.Values.Get(Property.BaseColor)));
        Assert.Same(awake.Settings, awake.Settings!.Next);
        Assert.Equal(["gone.mesh can't be loaded: 'test' has no such asset"], log);

        // The second copy must own its array and point to its own bulb. If copies shared them,
        // clearing a colour here would also change the first lamp.
        var other = template.Instantiate().Get<Switch>()!;
        other.Colors[0] = default;
        Assert.Equal(Color32.Rgb(0xFF8000), awake.Colors[0]);
        Assert.NotSame(awake.Bulb, other.Bulb);
    }

    [Fact]
    public void A_fault_is_reported_with_its_line_and_only_its_field_is_lost()
    {
        source.Add("odd.prefab", "template", """
            {
              "name": "Odd", "layr": "Sundries",
              "components": [
                { "$type": "Swich" },
                {
                  "$type": "Switch",
                  "brightness": "much",
                  "brightnes": 1,
                  "mode": "Noon",
                  "bulb": "Arm",
                  "colors": ["red"],
                  "times": 7
                }
              ]
            }
            """);
        var odd = store.LoadNow("odd.prefab").Get<Template>()!.Instantiate();
        Assert.Equal(7, odd.Get<Switch>()!.Times);
        Assert.Equal(
        [
            "odd.prefab(2): objects have no 'layr'",
            "odd.prefab(4): there is no Component called 'Swich'",
            "odd.prefab(7): Switch.brightness: 'much' isn't a valid Single",
            "odd.prefab(8): Switch has no field 'brightnes'",
            "odd.prefab(9): Switch.mode: 'Noon' isn't one of Day, Night",
            "odd.prefab(10): Switch.bulb: the template has no object 'Arm'",
            "odd.prefab(11): Switch.colors: 'red' isn't a colour: write \"#RRGGBB\" or \"#RRGGBBAA\"",
        ], log);
    }

    /// <summary>A clock on which each reading takes a microsecond, and nothing else takes time.</summary>
    sealed class WorkClock : IClock
    {
        double now;

        /// <summary>
        /// Reading it changes it. Time spent thus depends on the number of readings and not on the
        /// speed of the machine, which makes the number of frames below predictable.
        /// </summary>
        public double Now => now += 1e-6;
    }

    [Fact]
    public void A_large_copy_is_made_over_several_frames_and_stays_inactive_until_then()
    {
        var loop = new GameLoop(new WorkClock());
        var children = string.Join(",", Enumerable.Range(0, 50_000).Select(i => $$"""{ "name": "{{i}}" }"""));
        source.Add("large.prefab", "template",
            $$"""{ "name": "Large", "components": [{ "$type": "Switch" }], "children": [{{children}}] }""");
        var copying = store.LoadNow("large.prefab").Get<Template>()!.InstantiateAsync();
        // Started while the large copy is under way, to show that both get finished.
        var small = store.InstantiateAsync("lamp.prefab");
        var frames = 0;
        // The limit ends the test if the copy never gets done. Before each step the unfinished
        // copy must not be found by name.
        while (!copying.IsDone && frames < 10_000)
        {
            Assert.Null(Scene.FindByName("Large"));
            loop.Step();
            frames++;
        }
        // This means about 830 to 1250 objects in a frame.
        Assert.InRange(frames, 40, 60);
        Assert.Equal(50_000, copying.Result!.Transform.Children.Count);
        // Keeps stepping the loop while it waits, as the copy can't be finished without it. After
        // 60 s of real time it gives up and the test fails.
        Assert.True(SpinWait.SpinUntil(() => { loop.Step(); return small.IsCompleted; }, TimeSpan.FromSeconds(60)));

        var roots = Scene.Active.Roots.Count;
        var cancelled = store.LoadNow("large.prefab").Get<Template>()!.InstantiateAsync();
        // One step starts the work without finishing it, so Cancel meets a half-made copy, which
        // must leave no root behind in the scene.
        loop.Step();
        cancelled.Cancel();
        Assert.Null(cancelled.Result);
        Assert.Equal(roots, Scene.Active.Roots.Count);
    }

    sealed class Switch : Behaviour
    {
        /// <summary>
        /// Nothing in this class assigns these fields later: the template fills them by name, so
        /// renaming one breaks the JSON above. The initial values serve templates that leave a
        /// field out, as Lamp does with `times`.
        /// </summary>
        int times = 1;
        float brightness = 1;
        Transform? bulb = null;
        List<Step> steps = [];
        Mode mode = Mode.Day;
        Color32[] colors = [];

        public LampSettings? Settings { get; private set; }

        public Color32[] Colors => colors;

        public Transform? Bulb => bulb;

        public int Times => times;

        public string? SeenInAwake { get; private set; }

        /// <summary>
        /// Records what the fields hold at this moment, so a test can tell whether they were filled
        /// before Awake or only afterwards.
        /// </summary>
        protected override void Awake()
        {
            var kinds = string.Join(',', steps.Select(step => step.GetType().Name));
            // The invariant culture keeps the point in 0.75 on any machine. A missing bulb or
            // missing settings give empty text, which the templates without them rely on.
            SeenInAwake = FormattableString.Invariant(
                $"{brightness} {mode} {colors.Length} {kinds} {bulb?.Object.Name} {Settings?.Hours?["On"]}");
        }
    }

    /// <summary>
    /// The message about a wrong mode lists these names in this order.
    /// </summary>
    enum Mode { Day, Night }

    abstract class Step;

    sealed class Wait : Step
    {
        public float seconds = 0;
    }

    sealed class Blink : Step
    {
        public int times = 0;
    }

    sealed class LampSettings : DataAsset
    {
        Dictionary<string, float>? hours = null;
        LampSettings? next = null;

        public Dictionary<string, float>? Hours => hours;

        public LampSettings? Next => next;
    }
}
