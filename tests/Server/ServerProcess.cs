using System.Diagnostics;

namespace ServerTests;

/// The real program, for what concerns a whole process.
sealed class ServerProcess : IDisposable
{
    readonly Process program;

    /// `limits` is what the shell does before it becomes the server.
    public ServerProcess(string data, string options = "--port 0 --web-port 0", string limits = "true")
    {
        var path = Path.Combine(AppContext.BaseDirectory, "veyra-server");
        program = Process.Start(new ProcessStartInfo("/bin/bash", ["-c", $"{limits}; exec '{path}' {options} --data '{data}'"])
        {
            RedirectStandardOutput = true, RedirectStandardError = true,
        })!;
    }

    public bool Lives => !program.HasExited;

    /// Of its web services, then of the game.
    public async Task<(string Web, string Game)> Addresses() => (await Next(), await Next());

    /// What it says when it can't start.
    public async Task<string> Fault()
    {
        var text = await program.StandardError.ReadToEndAsync();
        await program.WaitForExitAsync();
        Assert.Equal(1, program.ExitCode);
        return text;
    }

    public void Dispose()
    {
        program.Kill();
        program.WaitForExit();
    }

    async Task<string> Next() => (await program.StandardOutput.ReadLineAsync())?.Split(' ')[^1] ?? throw new IOException(await Fault());
}
