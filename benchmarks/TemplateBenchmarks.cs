/*
 * Times Template.Read on JSON bytes and Instantiate on a template that Read has prepared before
 * the measurement, so that copying is timed without parsing.
 */
using BenchmarkDotNet.Attributes;
using Engine.Assets;

/// <summary>Times reading and copying a template: a street lamp with 5 objects, 8 components and 20 fields.</summary>
[MemoryDiagnoser]
[ShortRunJob]
public class TemplateBenchmarks
{
    const string Part = """
        { "name": "Part", "position": [0, 1, 0], "components": [
          { "$type": "StreetLamp", "Brightness": 0.5, "Color": "#FFEEDD", "Hours": [18.5, 6], "Pole": "Part" },
          { "$type": "MeshRenderer", "Shadows": "None" }
        ] }
        """;

    /// <summary>
    /// The root and four parts make 5 objects. Each part has 2 components with 4 + 1 fields, which
    /// makes 8 and 20.
    /// </summary>
    const string Json = $$"""{ "name": "StreetLamp", "children": [{{Part}}, {{Part}}, {{Part}}, {{Part}}] }""";

    readonly GameLoop loop = new(new ManualClock());
    Template template = null!;

    [GlobalSetup]
    public void Read() => template = ReadTemplate();

    [Benchmark]
    public Template ReadTemplate() => Template.Read("lamp", System.Text.Encoding.UTF8.GetBytes(Json), new Strict());

    /// <summary>
    /// The time is divided by 1000, so the result is that of one copy. It includes a share of
    /// opening and unloading the scene.
    /// </summary>
    [Benchmark(OperationsPerInvoke = 1000)]
    public void Copy()
    {
        var scene = Scene.Open("street");
        for (var i = 0; i < 1000; i++)
            template.Instantiate();
        scene.Unload();
    }

    sealed class StreetLamp : Component
    {
        public float Brightness = 1;
        public Engine.Drawing.Color32 Color = default;
        public float[] Hours = [];
        public Transform? Pole = null;
    }

    /// <summary>
    /// Throws on a reported fault, so that a broken template stops the benchmark instead of being
    /// timed.
    /// </summary>
    sealed class Strict : IDataContext
    {
        public Func<object?> Need(string address, Type type, int line) => static () => null;

        public void Report(int line, string fault) => throw new DataException(line, fault);
    }
}
