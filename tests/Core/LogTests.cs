namespace CoreTests;

public class LogTests
{
    [Fact]
    public void Listener_gets_level_text_and_exception()
    {
        var seen = new List<string>();
        Log.Written += (level, text, exception) => seen.Add($"{level} {text} {exception?.GetType().Name}");
        Log.Warning("low disk");
        Log.Exception(new IOException("gone"), "Save");
        Assert.Equal(["Warning low disk ", "Exception Save: gone IOException"], seen);
    }
}
