namespace Content;

/// <summary>
/// Prints how far a long task is, until it is disposed. A terminal shows one line, which is renewed every second and erased at the end. Any
/// other output, such as a log, gets a new line every half minute.
/// </summary>
sealed class ProgressLine : IDisposable
{
    readonly Func<string> text;
    readonly System.Threading.Timer timer;
    readonly Lock door = new();
    string shown = "";
    bool isOver;

    public ProgressLine(Func<string> text)
    {
        this.text = text;
        var pause = TimeSpan.FromSeconds(Console.IsOutputRedirected ? 30 : 1);
        timer = new System.Threading.Timer(_ => Print(), null, pause, pause);
    }

    public void Dispose()
    {
        timer.Dispose();
        lock (door)
        {
            isOver = true;
            Erase();
        }
    }

    void Print()
    {
        lock (door)
        {
            if (isOver || text() is var now && now == shown)
                return;
            Erase();
            shown = now;
            if (Console.IsOutputRedirected)
                Console.WriteLine(now);
            else
                Console.Write(now);
        }
    }

    void Erase()
    {
        if (!Console.IsOutputRedirected)
            Console.Write($"\r{new string(' ', shown.Length)}\r");
    }
}
