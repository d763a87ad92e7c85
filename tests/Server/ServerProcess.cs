using System.Diagnostics;

namespace ServerTests;

/// <summary>Runs the real server program, for tests of a whole process.</summary>
sealed class ServerProcess : IDisposable
{
    readonly Process program;

    /// <summary>The log. It must be read all the time, since a server that can't write it stops.</summary>
    readonly Task<string> log;

    /// <summary>Starts the program. <paramref name="limits"/> is a shell command that runs before it.</summary>
    public ServerProcess(string data, string options = "--port 0 --web-port 0", string limits = "true")
    {
        var path = Path.Combine(AppContext.BaseDirectory, "veyra-server");
        program = Process.Start(new ProcessStartInfo("/bin/bash", ["-c", $"{limits}; exec '{path}' {options} --data '{data}'"])
        {
            RedirectStandardOutput = true, RedirectStandardError = true,
        })!;
        log = program.StandardError.ReadToEndAsync();
    }

    public bool Lives => !program.HasExited;

    /// <summary>Returns the addresses of the web services and of the game.</summary>
    public async Task<(string Web, string Game)> Addresses() => (await Next(), await Next());

    /// <summary>Returns the error message of a server that can't start.</summary>
    public async Task<string> Fault()
    {
        var text = await log;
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
