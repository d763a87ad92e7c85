using System.Text;
using Engine;
using EngineTests;
using Veyra.Framework.UI;
using Veyra.Localization;

namespace GameTests.Interface;

public class LocalizationTests
{
    readonly InterfaceStage stage = new();

    [Fact]
    public void Keys_are_looked_up_and_a_damaged_file_is_used_up_to_its_fault()
    {
        var errors = new List<string>();
        Log.Written += (_, text, _) => errors.Add(text);
        stage.Assets.Add("Lang/Lan_en-US.bytes", "text", Write("Hello", "Bonjour", "X#Y", "long", "Hello", "again", "Late", "lost"));
        stage.Wait(LocalizationManager.CreateInstance());
        Assert.Equal("#Hello", LocalizationManager.GetString("#Hello"));
        LocalizationManager.SetGameLanguage(EGameLanguage.English);
        while (LocalizationManager.Translate("Hello") == "Hello")
            stage.Step();

        foreach (var (key, text) in new[] { ("#Hello", "Bonjour"), ("#AI#Hello", "Bonjour"), ("Hello", "Hello"), ("#AI#X#Y", "long"), ("#Late", "#Late"), ("", ""), (null, "") })
            Assert.Equal(text, LocalizationManager.GetString(key));
        Assert.Equal("#Other", LocalizationManager.Translate("#Other"));
        Assert.Single(errors);
    }

    static byte[] Write(params string[] texts)
    {
        var file = new MemoryStream();
        var writer = new BinaryWriter(file);
        foreach (var text in texts)
        {
            writer.Write(Encoding.UTF8.GetByteCount(text));
            writer.Write(Encoding.UTF8.GetBytes(text));
        }
        return file.ToArray();
    }
}
