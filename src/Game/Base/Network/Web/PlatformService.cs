using System.Net.Http.Headers;
using System.Text.Json;
using Veyra.Protocol;

namespace Veyra.Base.Network;

/// <summary>Calls the web services of the platform: versions, logins and notices.</summary>
public static class PlatformService
{
    /// <summary>Maximum number of attempts. A server that starts together with the game needs a moment.</summary>
    const int Attempts = 8;

    /// <summary>Seconds between two attempts to reach the platform.</summary>
    const double Pause = 0.5;

    static readonly TimeSpan longestWait = TimeSpan.FromSeconds(10);

    /// <summary>The player's credentials, with the address of the server that issued them.</summary>
    static Tuple<string, AuthenticationHeaderValue>? login;

    public static string Address { get; set; } = "http://127.0.0.1:7001";

    /// <summary>
    /// Returns the player's credentials for an address, or null if they belong to another server. A foreign server could misuse them to log
    /// in as the player.
    /// </summary>
    public static AuthenticationHeaderValue? ProofFor(Uri address) =>
        login is var (server, proof) && new Uri(server).Authority == address.Authority ? proof : null;

    public static void LoggedIn(string server, AuthenticateUserReq proof) =>
        login = new(server, new AuthenticationHeaderValue("Bearer", $"{proof.UserId}:{proof.Token}"));

    /// <summary>
    /// Sends a request and returns the answer. Throws with a text for the player if there is no valid answer. Requests that contain a
    /// secret must name the server that it belongs to.
    /// </summary>
    public static async Task<T> Ask<T>(string path, string json, string? server = null) where T : class
    {
        server ??= Address;
        try
        {
            var answer = await Ask(server, path, json);
            // Runs in the background, because the first request of each type compiles code.
            return await Task.Run(() => JsonSerializer.Deserialize<T>(answer)) ?? throw new JsonException("The answer is empty.");
        }
        catch (JsonException fault)
        {
            throw Fault(Phrase.Of("服务器的回答有误"), server + path, fault);
        }
    }

    static async Task<string> Ask(string server, string path, string json)
    {
        for (var attempt = 1; ; attempt++)
        {
            try
            {
                var answer = await HttpProxy.PostAsync(server + path, json).WaitAsync(longestWait, NetManager.Clock);
                if (answer.IsOk())
                    return answer.Data;
            }
            catch (HttpRequestException refusal)
            {
                throw Fault(Phrase.Of("服务器拒绝了请求：{0}", refusal.StatusCode), server + path, refusal);
            }
            catch (TimeoutException)
            {
                attempt = Attempts;
            }
            if (NetManager.KnownServers.TakeDoubt() is { } doubt)
                throw new IOException(doubt);
            if (attempt >= Attempts)
                throw Fault(Phrase.Of("服务器没有回应"), server + path);
            await Frame.DelayUnscaled(Pause);
        }
    }

    /// <summary>Returns an exception with a text for the player. The address, which would only confuse him, is logged.</summary>
    static IOException Fault(string text, string address, Exception? cause = null)
    {
        MLog.Error?.Log(LogModule.Net + "No valid answer from " + address.Split('?')[0]);
        return new IOException(text, cause);
    }
}
