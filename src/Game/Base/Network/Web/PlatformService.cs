using System.Net.Http.Headers;
using System.Text.Json;
using Veyra.Protocol;

namespace Veyra.Base.Network;

/// The platform's web services: versions, logins, notices.
public static class PlatformService
{
    /// A server that starts together with the game needs a moment.
    const int Attempts = 8;
    const double Pause = 0.5;

    static readonly TimeSpan longestWait = TimeSpan.FromSeconds(10);

    /// What proves who plays, and the server that has given it.
    static Tuple<string, AuthenticationHeaderValue>? login;

    public static string Address { get; set; } = "http://127.0.0.1:7001";

    /// Null for all servers but the one where he has logged in: who hears it could play as him there.
    public static AuthenticationHeaderValue? ProofFor(Uri address) =>
        login is var (server, proof) && new Uri(server).Authority == address.Authority ? proof : null;

    public static void LoggedIn(string server, AuthenticateUserReq proof) =>
        login = new(server, new AuthenticationHeaderValue("Bearer", $"{proof.UserId}:{proof.Token}"));

    /// Throws with a text for the player when no sound answer comes. What is a secret of one server names it.
    public static async Task<T> Ask<T>(string path, string json, string? server = null) where T : class
    {
        server ??= Address;
        try
        {
            var answer = await Ask(server, path, json);
            // Off the main thread: the first time, code is compiled for each type that is read.
            return await Task.Run(() => JsonSerializer.Deserialize<T>(answer)) ?? throw new JsonException("The answer is empty.");
        }
        catch (JsonException fault)
        {
            throw new IOException(Phrase.Of("{0} 的回答有误", server + path.Split('?')[0]), fault);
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
                throw new IOException(Phrase.Of("{0} 拒绝了请求：{1}", server + path.Split('?')[0], refusal.StatusCode), refusal);
            }
            catch (TimeoutException)
            {
                attempt = Attempts;
            }
            if (NetManager.KnownServers.TakeDoubt() is { } doubt)
                throw new IOException(doubt);
            if (attempt >= Attempts)
                throw new IOException(Phrase.Of("{0} 没有回应", server + path.Split('?')[0]));
            await Frame.DelayUnscaled(Pause);
        }
    }
}
