/*
 * Checks that tables are loaded on first use and turned into lookups by ConfigBuilder. Write
 * stores tables as bytes in a dictionary, and the registered loader hands them out by file name,
 * with an empty file for names that weren't written.
 */
using System.Text;
using Veyra.Config.Interface;
using Veyra.Config;

namespace ConfigTests;

public class ConfigBuilderTests
{
    readonly Dictionary<string, byte[]> files = [];

    [Fact]
    public void A_table_that_is_read_before_it_is_loaded_is_not_cached()
    {
        byte[]? nothing = null;
        ConfigLoader.RegLoader(_ => nothing);
        Assert.Throws<InvalidOperationException>(() => ConfigLoader.AdsMap);
        // The failed read must leave nothing behind: with a loader that now returns an empty file,
        // the same property gives an empty map.
        ConfigLoader.RegLoader(_ => []);
        Assert.Empty(ConfigLoader.AdsMap);

        Write("cfg_audiobutton.bytes", 1, "buy", "click1", "", 2, "buy", "click2", "");
        Write("cfg_audioinputaction.bytes", 1, "Player", "Jump", "hop", "", 2, "Player", "Roll", "", "");
        Write("cfg_audiopanel.bytes", 1, "Map", "open", "", "", "", 2, "map", "", "", "", "", 3, "12", "", "", "", "");
        Write("cfg_dungeondialogue.bytes", 1, 5, 1, 70, 2, 5, 0, 71, 3, 0, 1, 72);
        Write("cfg_commoncolor.bytes", 1, "#FF8000", 0.5f, 2, "nonsense", 0.25f);
        ConfigLoader.RegLoader(name => files.GetValueOrDefault(name, []));
        ConfigBuilder.BuildConfig();

        // Both rows are for "buy", and the later one wins. The map they were read from is empty
        // once the lookup is built.
        Assert.Equal("click2", ConfigBuilder.buttonSound["buy"].clickSound);
        Assert.Empty(ConfigLoader.AudioButtonMap);
        Assert.Equal("Jump", Assert.Single(ConfigBuilder.inputActionSound["Player"]).Key);
        Assert.Equal(PanelEnum.Map, Assert.Single(ConfigBuilder.panelSound).Key);
        Assert.Equal(70, Assert.Single(ConfigBuilder.dungeonDialogue[5]).Value.dialogueId);
        // The hex pairs FF, 80 and 00 are 255, 128 and 0, and alpha comes from a field of its own.
        // Text that isn't a colour gives white but keeps its alpha.
        Assert.Equal(new Color(1, 128 / 255f, 0, 0.5f), ConfigBuilder.commonColor[(ConfigEnum.CfgColor)1]);
        Assert.Equal(new Color(1, 1, 1, 0.25f), ConfigBuilder.commonColor[(ConfigEnum.CfgColor)2]);
        Assert.Equal(33, BodyParts.AvailablePartDict.Count);
    }

    /// <summary>
    /// Texts get a four-byte length before their UTF-8 bytes. BinaryWriter would write the length
    /// of a string in a different, variable form.
    /// </summary>
    void Write(string name, params object[] values)
    {
        var writer = new BinaryWriter(new MemoryStream());
        foreach (var value in values)
            if (value is int whole)
                writer.Write(whole);
            else if (value is float number)
                writer.Write(number);
            else
            {
                var text = Encoding.UTF8.GetBytes((string)value);
                writer.Write(text.Length);
                writer.Write(text);
            }
        files[name] = ((MemoryStream)writer.BaseStream).ToArray();
    }
}
