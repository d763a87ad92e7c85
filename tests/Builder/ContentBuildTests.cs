/*
 * Runs the content builder on small source trees in a temporary folder and checks the assets,
 * faults and warnings that come out. A test writes sources with Write, calls Build, and reads the
 * result back from the "made" folder through an AssetStore, or packs that folder first and reads
 * the packages. Since Build makes a new ContentBuild on every call, what a second build knows of
 * the first must come from the disk. That is why the order of writes, deletions and builds within
 * a test matters.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;
using Content;
using Content.Recipes;
using Engine.Assets;
using Engine.Drawing;
using Engine;
using SkiaSharp;

namespace BuilderTests;

/// <summary>
/// xUnit makes a new instance for each test and each row of a theory, so folder, counter and
/// earlier builds are not shared between cases.
/// </summary>
public sealed class ContentBuildTests : IDisposable
{
    readonly string root = Directory.CreateTempSubdirectory("content-").FullName;
    /// <summary>
    /// Kept in a field so that its counter adds up over the builds of one test.
    /// </summary>
    readonly CountingRecipe recipe = new();

    /// <summary>
    /// xUnit calls this after each case, also after a failed one, so the folder can't be inspected
    /// afterwards.
    /// </summary>
    public void Dispose() => Directory.Delete(root, recursive: true);

    [Fact]
    public void Only_changed_files_are_built_again()
    {
        Write("Street/one.txt", "1");
        Write("Street/two.txt", "2");
        Write("Street/Lamp.prefab.json", """{ "name": "Lamp" }""");
        Write("City/City.csproj", "");
        Write("City/Streets.cs", "not for the builder");
        // Four are the two texts, the prefab and the text of CountingRecipe. The project file and
        // the C# source in City add nothing.
        Assert.Equal(4, Build().MadeCount);
        Assert.Equal(0, Build().MadeCount);
        Write("Street/two.txt", "3");
        // Only two.txt is made; the recipe's asset is not, as the count of runs below confirms.
        Assert.Equal(1, Build().MadeCount);
        File.Delete(Path.Combine(root, "content/Street/one.txt"));
        // A build after a deletion must also drop the asset of the missing source, so
        // Street/one.txt is not in the list below.
        Build();

        var assets = new ContentFolder(Path.Combine(root, "made"));
        // An address is the source path without the builder's own suffix: Lamp.prefab.json becomes
        // Lamp.prefab, while two.txt keeps its name. Sorting makes the check independent of the
        // order in which the folder lists them.
        Assert.Equal(["Made/by code", "Street/Lamp.prefab", "Street/two.txt"], assets.List("").Order());
        Assert.Equal("3", AssetStore.Open("test", assets).LoadNow("Street/two.txt").Get<TextAsset>()!.Text);
        // Four builds have run by now, but the recipe had to work in the first one only.
        Assert.Equal(1, recipe.Runs);

        // Assets that were cut off on the disk are made again. So are all assets after the builder's memory was damaged.
        foreach (var asset in assets.List("").Select(address => assets.Find(address)!))
            File.WriteAllText(Path.Combine(root, "made", asset.Hash), "");
        // Three, because one.txt is gone: the prefab, two.txt and the recipe's text. The sources
        // are unchanged, so the builder must look at the made files themselves to notice the
        // damage.
        Assert.Equal(3, Build().MadeCount);
        // A memory file that makes no sense must lead to a full build, not to an exception.
        File.WriteAllBytes(Path.Combine(root, "made/memory"), new byte[100]);
        Assert.Equal(3, Build().MadeCount);
        Assert.Equal("3", AssetStore.Open("test", new ContentFolder(Path.Combine(root, "made"))).LoadNow("Street/two.txt")
            .Get<TextAsset>()!.Text);
    }

    [Fact]
    public void A_fault_is_reported_with_file_and_line_and_keeps_the_last_good_asset()
    {
        Write("Data/Good.json", "[1]");
        // This build has to succeed first, since it makes the good asset that must outlive the
        // broken source.
        Build();
        Write("Data/Good.json", "[1,\n2,\n}");
        Write("Data/Twice.txt", "");
        Write("Data/Twice.txt.css", "");
        Write("Data/Odd.xyz", "");
        Write("Data/Odd.png", "no picture");
        Write("Data/Lamp.prefab.json", """
            {
              "components": [
                { "$type": "MeshRenderer", "Mesh": "Gone.glb",
                  "Colour": 1 }
              ]
            }
            """);
        Write("Data/Ads.csv", "id,imagePath\n1,gone.png\nx,");
        // One build must collect all faults instead of stopping at the first, and the prefab alone
        // yields two. The comparison is of sequences, so the order by path and then by line is
        // checked too.
        string[] expected =
        [
            "Data/Ads.csv(3): column 'id' (int) can't hold 'x': The input string 'x' was not in a correct format.",
            "Data/Good.json(3): '}' is an invalid start of a value.",
            "Data/Lamp.prefab.json(3): there is no asset 'Gone.glb'",
            "Data/Lamp.prefab.json(4): MeshRenderer has no field 'Colour'",
            "Data/Odd.png: the file isn't a readable picture",
            "Data/Odd.xyz: the builder has no step for files of this kind",
            "Data/Twice.txt.css: another source makes the asset 'Data/Twice.txt' too",
        ];
        Assert.Equal(expected, Build().Faults.Select(fault => fault.ToString()));
        Assert.Equal("[1]", AssetStore.Open("test", new ContentFolder(Path.Combine(root, "made"))).LoadNow("Data/Good.json")
            .Get<TextAsset>()!.Text);
    }

    /// <summary>
    /// The test writes each character of the content as one byte, so that a case can contain damaged UTF-8 and binary data.
    /// </summary>
    [Theory]
    [InlineData("Layers.asset.json", "{ '$type':\n'DeviceGradingConfig' }", "(1): the layers must be a LayerTable")]
    [InlineData("A.asset.json", "{ '$type':\n'Nothing' }", "(2): there is no DataAsset called 'Nothing'")]
    [InlineData("A.asset.json", "{ '$type': 'DeviceGradingConfig',\n'm_listCPUInfo': [\n{ 'm_nRank': 99999999999 } ] }",
        "(3): VendorInfo.m_nRank: '99999999999' isn't a valid Int32")]
    [InlineData("A.asset.json", "{ '$type': 'UITimeCurveSO',\n'curve': [[1, 0], [0, 0]] }",
        "(2): UITimeCurveSO.curve: The keys of a curve must follow each other in time; 0 comes after 1.")]
    [InlineData("A.asset.json", "{ '$type': 'SOCfgFlagAssets', 'AllAssetData': [ {}, { 'flag': { 'id': 5 } }, null, "
        + "{ 'flag': { 'id': 7 } }, { 'flag': { 'id': 5 } } ] }",
        ": a flag can have only one asset. Flag ID: 5，出现在: 第0项, 第2项")]
    [InlineData("A.mat.json", "{\n'blend': 'Glue' }", "(2): MaterialFile.blend: 'Glue' isn't one of None, Alpha, Add")]
    [InlineData("A.prefab.json", "{\n'layer': 'Nowhere' }", "(2): no layer is called 'Nowhere'")]
    [InlineData("A.uxml.xml", "<Layout>\n<MNothing/>\n</Layout>", "(2): there is no control 'MNothing'")]
    [InlineData("A.css", "a {\nwidht: 3px;\n}", "(2): there is no property 'widht'")]
    [InlineData("Signs.txt", "\nhat\n", "(2): the paths of the sign 'hat' can't be read")]
    [InlineData("Weapon.csv", "id\n1\n\xe9", "(3): the file isn't valid UTF-8")]
    [InlineData("Weapon.csv", "id\n1\n1", "(3): column 'id' (int) can't hold '1': this id appears twice")]
    [InlineData("Weapon.csv", "id\n'1", "(2): a quote is never closed")]
    [InlineData("UICfg.csv", "playerLegendIconId\n1\n2", "(1): UICfg must have one record, not 2")]
    [InlineData("Nothing.csv", "id\n1", ": there is no table 'Nothing'")]
    [InlineData("A.glb", "glTF\x2\0\0\0", ": the model is invalid: Unable to read beyond the end of the stream")]
    [InlineData("A.wav", "RIFF\0\0\0\0WAVEfmt \xff\xff\xff\xff", ": the wave file is incomplete")]
    public void Faults_in_files_are_reported_with_their_line(string path, string content, string fault)
    {
        // Single quotes stand for double quotes to keep the cases readable; the expected fault
        // isn't converted. Latin-1 maps \xe9 to the single byte E9, which is not valid UTF-8 at
        // the end of a file.
        Write(path, Encoding.Latin1.GetBytes(content.Replace('\'', '"')));
        // Exactly one fault may appear, so a case also fails if its error causes others. The
        // expected text begins with the line in brackets, or with a colon where no line is known.
        Assert.Equal(path + fault, Assert.Single(Build().Faults).ToString());
    }

    [Fact]
    public void The_layout_index_is_made_from_view_files_and_documents()
    {
        // This lands in root/src, beside the content folder, where the recipe looks for view files
        // when it is given root.
        Write("../src/Game/Play/House/House.views", """
            panel Attic Pop -5 Stack Phone
                motions ShowAttic
            panel Cellar
                canvas Element canvas-cellar
            widget DoorWidget
            """);
        Write("UI/Group_PC/House/Attic.uxml.xml", "<Layout><Element/></Layout>");
        Write("UI/Group_PC/House/DoorWidget.uxml.xml", "<Layout><Element/></Layout>");
        Write("UI/Group_PC/House/AtticMotion/ShowAttic.asset.json", """{ "$type": "UIMotionSO" }""");
        Assert.Empty(Build(new LayoutIndexRecipe(root)).Faults);
        // The words after Attic turn into layer, order, show mode and root. Cellar has a canvas
        // line and no document; it raises no fault and is left out of the index.
        Assert.Equal(
            """[{"name":"House","panels":[{"name":"Attic","root":"Phone","layer":"Pop","showMode":"Stack","order":-5"""
            + ""","motions":["ShowAttic"],"folder":"House"}],"widgets":"""
            + """[{"name":"DoorWidget","folder":"House"}]}]""",
            Load<TextAsset>("UI/PanelSettings/UIInfo.json").Text);

        File.Delete(Path.Combine(root, "content/UI/Group_PC/House/AtticMotion/ShowAttic.asset.json"));
        Assert.Equal("../src/Game/Play/House/House.views(1): there is no asset 'UI/Group_PC/House/AtticMotion/ShowAttic.asset'",
            Assert.Single(Build(new LayoutIndexRecipe(root)).Faults).ToString());

        // Restores the motion, so that the faults below come from Yard alone.
        Write("UI/Group_PC/House/AtticMotion/ShowAttic.asset.json", """{ "$type": "UIMotionSO" }""");
        Write("../src/Game/Play/Yard/Yard.views", """
            widget DoorWidget
            panel Well Deep
            """);
        Write("UI/Group_PC/Yard/Well.uxml.xml", "<Layout><Element/></Layout>");
        Write("UI/Group_PC/Yard/Attic.uxml.xml", "<Layout><Element/></Layout>");
        Write("UI/Group_PC/Yard/Tree.uxml.xml", "<Layout><Element/></Layout>");
        Assert.Equal(
            [
                "../src/Game/Play/Yard/Yard.views(1): another screen is called 'DoorWidget' too",
                "../src/Game/Play/Yard/Yard.views(2): 'Deep' isn't a layer, order, show mode or root",
                "UI/Group_PC/Yard/Attic.uxml.xml: another folder also has a document with this name",
                "UI/Group_PC/Yard/Tree.uxml.xml: the program has no screen 'Tree': give it a block in the .views file of its feature",
            ],
            Build(new LayoutIndexRecipe(root)).Faults.Select(fault => fault.ToString()));
    }

    [Fact]
    public void Missing_translations_and_unknown_keys_are_reported()
    {
        // Writing to "../src" doesn't create the content folder, because .NET resolves the path
        // first. Build needs it here before any content is written.
        Directory.CreateDirectory(Path.Combine(root, "content"));
        Write("../src/Game/Base/Common.texts", "key,zh-CN,en-US\nOK,,\n地图,,Map");
        Write("../src/Game/Play/Yard/Yard.texts", "key,zh-CN,en-US\n地图,,Map\nLost\n去,走,");
        // Path.GetFileName cuts off the directories in front of the file name, which works as long
        // as no message contains a slash. Ordinal sorting gives the same order on every machine.
        Assert.Equal(["Common.texts(2): 'OK' has no text in en-US", "Common.texts(2): 'OK' has no text in zh-CN",
            "Yard.texts(2): the key '地图' is also in Common.texts", "Yard.texts(3): 1 cells under 3 columns",
            "Yard.texts(4): '去' has no text in en-US"],
            Build(new TextRecipe(root)).Faults.Select(static fault => Path.GetFileName(fault.ToString())).Order(StringComparer.Ordinal));

        Write("../src/Game/Base/Common.texts", "key,zh-CN,en-US\n地图,,Map");
        Write("../src/Game/Play/Yard/Yard.texts", "key,zh-CN,en-US\nOK,好,Fine");
        // The question mark counts as part of the key, so '#OK?' isn't found although OK exists.
        Write("A.uxml.xml", "<Layout>\n<Element style=\"color: #FFFFFF\"><MLabel text=\"#地图\"/><MLabel text=\"#OK?\"/></Element>\n"
            + "</Layout>");
        Write("LoadingTips.csv", "id,tip\n1,#OK\n2,#提示");
        Assert.Equal(["A.uxml.xml(2): the key '#OK?' has no text in any .texts file",
            "LoadingTips.csv(3): the key '#提示' has no text in any .texts file"],
            Build(new TextRecipe(root)).Faults.Select(static fault => fault.ToString()));
        // The language files are made in spite of the faults above. Keys and texts alternate, and
        // 地图 is its own Chinese text because its zh-CN cell is empty.
        Assert.Equal(["地图", "地图", "OK", "好"], Read("zh-CN"));
        Assert.Equal(["地图", "Map", "OK", "Fine"], Read("en-US"));

        List<string> Read(string language)
        {
            var bytes = Load<TextAsset>($"Lang/Lan_{language}.bytes").Bytes.AsSpan();
            List<string> texts = [];
            while (bytes.Length > 0)
            {
                // Each text follows its length in bytes, not characters, and there is no count in
                // front: OK takes 4 + 2 bytes, 地图 takes 4 + 6. The loop ends when the bytes are
                // used up.
                var length = BitConverter.ToInt32(bytes);
                texts.Add(Encoding.UTF8.GetString(bytes.Slice(4, length)));
                bytes = bytes[(4 + length)..];
            }
            return texts;
        }
    }

    /// <summary>A pyramid whose tip points to the model's left must stay closed, with its outside still outside.</summary>
    [Fact]
    public void Imported_models_are_mirrored_without_turning_inside_out()
    {
        Write("Models/Pyramid.glb", MakePyramid());
        Assert.Empty(Build().Faults);

        var mesh = Load<Mesh>("Models/Pyramid.glb").Data;
        // The tip is at x = 2, the node moves it by 10, and the mirroring turns 12 into -12.
        Assert.Equal(new Vector3(-12, 0, 0), mesh.Vertices[3].Position);
        // The material has nothing but its name, "Glass pane", to tell the surface kind from.
        Assert.Equal(SurfaceKind.Glass, mesh.Vertices[0].Surface.Kind);
        // Bounds must be worked out from mirrored corners. Negating the old minimum of 10 would
        // give -10, which is now the maximum.
        Assert.Equal(new Vector3(-12, 0, 0), mesh.Bounds.Min);
        // A point inside the pyramid: (0.5, 0.2, 0.2) in the file, moved and mirrored like the
        // corners.
        var middle = new Vector3(-10.5f, 0.2f, 0.2f);
        for (var i = 0; i < mesh.Indices.Length; i += 3)
        {
            var (a, b, c) = (Corner(i), Corner(i + 1), Corner(i + 2));
            // The cross product must point away from the middle. Mirroring alone reverses this:
            // for the file's first triangle the result would be -0.5, and swapping two of its
            // corners makes it 0.5.
            Assert.True(Vector3.Dot(Vector3.Cross(b - a, c - a), a - middle) > 0);
        }

        Vector3 Corner(int index) => mesh.Vertices[mesh.Indices[index]].Position;
    }

    [Fact]
    public void Textures_contain_all_smaller_sizes()
    {
        using var picture = new SKBitmap(new SKImageInfo(5, 2, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        picture.Erase(new SKColor(200, 100, 0, 255));
        Write("Pictures/Small.png", picture.Encode(SKEncodedImageFormat.Png, 100).ToArray());
        Build();
        var texture = Load<Texture>("Pictures/Small.png");
        // Each level halves both sides, rounded down but at least 1: 5x2, 2x1, 1x1.
        Assert.Equal((5, 2, 3), (texture.Width, texture.Height, texture.Levels));
    }

    [Fact]
    public void Packages_contain_all_assets_and_small_changes_add_few_files()
    {
        for (var i = 0; i < 500; i++)
            Write($"Street/{i}.txt", $"house {i}");
        Write("Update/Hello.txt", "hello");
        Build();
        Pack();
        var street = Open("GameplayPackage");
        // The 500 houses and the text of CountingRecipe. Hello.txt goes to UpdatePackage.
        Assert.Equal(501, street.List("").Count());
        Assert.Equal("house 321", Load(street, "Street/321.txt"));
        Assert.Equal("hello", Load(Open("UpdatePackage"), "Update/Hello.txt"));
        var version = street.Version;
        var files = Directory.GetFiles(Path.Combine(root, "packages")).Length;

        Pack();
        Assert.Equal(version, Open("GameplayPackage").Version);
        // The spoiled files keep their names, so the packer must check more than whether a file
        // exists to write them again.
        foreach (var file in Directory.GetFiles(Path.Combine(root, "packages")).Where(static file => Path.GetFileName(file).Length == 64))
            File.WriteAllText(file, "cut");
        Pack();
        Assert.Equal("house 321", Load(Open("GameplayPackage"), "Street/321.txt"));
        // Counted after the repair, so that the difference at the end comes from the one changed
        // house.
        files = Directory.GetFiles(Path.Combine(root, "packages")).Length;

        Write("Street/321.txt", "park");
        Build();
        Pack();
        Assert.Equal("park", Load(Open("GameplayPackage"), "Street/321.txt"));
        // Packing again has added two files: the bundle with the change, and the manifest.
        Assert.Equal(files + 2, Directory.GetFiles(Path.Combine(root, "packages")).Length);

        void Pack() => new Packer(Path.Combine(root, "made"), Path.Combine(root, "packages")).Run();

        AssetPackage Open(string name)
        {
            // A new package is opened each time to pick up the version that the last Pack wrote.
            // Pack must have run before, as CompleteVersion is taken to be present.
            var package = new AssetPackage(name, Path.Combine(root, "packages"), Path.Combine(root, "cache"));
            package.UpdateManifestAsync(package.CompleteVersion!, TimeSpan.Zero).GetAwaiter().GetResult();
            return package;
        }

        // Hides the generic Load within this test and reads from a package instead of the "made"
        // folder.
        string Load(AssetPackage package, string address) => AssetStore.Open("test", package).LoadNow(address).Get<TextAsset>()!.Text;
    }

    static byte[] MakePyramid()
    {
        Vector3[] corners = [new(0, 0, 0), new(0, 0, 1), new(0, 1, 0), new(2, 0, 0)];
        Vector3[] normals = [.. corners.Select(corner => Vector3.Normalize(corner - new Vector3(0.5f, 0.2f, 0.2f)))];
        // Four faces, counter-clockwise seen from outside. Every edge occurs once in each
        // direction, which makes the body closed.
        ushort[] triangles = [0, 1, 2, 0, 2, 3, 0, 3, 1, 1, 3, 2];
        // 4 corners and 4 normals of 12 bytes and 12 indices of 2 bytes: 48 + 48 + 24 = 120. The
        // lengths, offsets and counts in the JSON repeat these numbers and must change with the
        // arrays.
        byte[] buffer = [.. MemoryMarshal.AsBytes<Vector3>(corners), .. MemoryMarshal.AsBytes<Vector3>(normals),
            .. MemoryMarshal.AsBytes<ushort>(triangles)];
        var json = """
            {
              "asset": { "version": "2.0" }, "scene": 0, "scenes": [{ "nodes": [0] }], "nodes": [{ "mesh": 0, "translation": [10, 0, 0] }],
              "materials": [{ "name": "Glass pane" }],
              "meshes": [{ "primitives": [{ "attributes": { "POSITION": 0, "NORMAL": 1 }, "indices": 2, "material": 0 }] }],
              "buffers": [{ "byteLength": 120 }],
              "bufferViews": [{ "buffer": 0, "byteLength": 48 },
                { "buffer": 0, "byteOffset": 48, "byteLength": 48 }, { "buffer": 0, "byteOffset": 96, "byteLength": 24 }],
              "accessors": [
                { "bufferView": 0, "componentType": 5126, "count": 4, "type": "VEC3", "min": [0, 0, 0], "max": [2, 1, 1] },
                { "bufferView": 1, "componentType": 5126, "count": 4, "type": "VEC3" },
                { "bufferView": 2, "componentType": 5123, "count": 12, "type": "SCALAR" }
              ]
            }
            """;
        // Chunks of a GLB file must have a length divisible by 4, and spaces are harmless in JSON:
        // 1001 characters become 1004. The buffer's 120 bytes already fit.
        json = json.PadRight((json.Length + 3) / 4 * 4);
        using var file = new MemoryStream();
        using var writer = new BinaryWriter(file);
        // A span of bytes is written as it is, whereas a string would get a length in front.
        writer.Write("glTF"u8);
        // The version, the length of the whole file (12 bytes of header, then both chunks with 8
        // bytes of header each) and the length of the JSON chunk. Characters can be counted as
        // bytes because the JSON is pure ASCII.
        foreach (var number in (int[])[2, 12 + 8 + json.Length + 8 + buffer.Length, json.Length])
            writer.Write(number);
        writer.Write("JSON"u8);
        writer.Write(Encoding.ASCII.GetBytes(json));
        writer.Write(buffer.Length);
        writer.Write("BIN\0"u8);
        writer.Write(buffer);
        return file.ToArray();
    }

    /// <summary>
    /// Opens the folder anew on each call, so it sees the latest build.
    /// </summary>
    T Load<T>(string address) where T : class =>
        AssetStore.Open("test", new ContentFolder(Path.Combine(root, "made"))).LoadNow(address).Get<T>()!;

    /// <summary>Three things of 40 cm are built, and only the last one has too many triangles.</summary>
    [Fact]
    public void The_builder_warns_of_models_with_too_many_triangles()
    {
        // Creates the content folder; the models themselves come from the recipe.
        Write("one.txt", "");
        // The text before the first colon of a warning is the address of the model.
        Assert.Equal("Heavy.mesh", Assert.Single(Build(new HeavyRecipe()).Warnings).Split(':')[0]);
    }

    /// <summary>
    /// A recipe passed here replaces CountingRecipe instead of joining it. The build is returned
    /// after its run, so callers can read its counts, faults and warnings.
    /// </summary>
    ContentBuild Build(IRecipe? other = null)
    {
        var build = new ContentBuild(Path.Combine(root, "content"), Path.Combine(root, "made"), Menu.Steps, [other ?? recipe]);
        build.Run();
        return build;
    }

    /// <summary>
    /// GetBytes adds no byte order mark, so files begin directly with the text.
    /// </summary>
    void Write(string path, string text) => Write(path, Encoding.UTF8.GetBytes(text));

    void Write(string path, byte[] bytes)
    {
        path = Path.Combine(root, "content", path);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllBytes(path, bytes);
    }

    sealed class HeavyRecipe : IRecipe
    {
        public void Make(IOutput output)
        {
            var box = MeshBuilder.Box(new Vector3(0.4f), Color32.Rgb(0));
            output.AddLevel("Near.mesh", box, from: 0);
            output.AddLevel("Far.mesh", box, from: 30);
            // Repeats the box's indices 1500 times over the same vertices. Size and starting
            // distance equal those of Far.mesh, so the number of triangles alone can cause the
            // warning.
            output.AddLevel("Heavy.mesh", new MeshData { Vertices = box.Vertices,
                Indices = [.. Enumerable.Repeat(box.Indices, 1500).SelectMany(static indices => indices)] }, from: 30);
        }
    }

    sealed class CountingRecipe : IRecipe
    {
        public int Runs;

        public void Make(IOutput output)
        {
            Runs++;
            // An asset without a source file, which adds one to the count of a first build.
            output.AddText("Made/by code", "…");
        }
    }
}
