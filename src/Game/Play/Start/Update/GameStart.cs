using System.Text.Json;
using Engine.Assets;
using Engine.Interface;
using Veyra.Play.Start.Update;

namespace Veyra.Play.Start.Update;

/// The first code of the game: finds out which version this is and where its files are, and goes on to the update screens.
public static class GameStart
{
    const string Platform = "win";

    /// For which the first files are waited for, of which there are two tries.
    public static TimeSpan Patience { get; set; } = TimeSpan.FromSeconds(15);

    /// With content of its own the game runs from that. Otherwise it has packages, and brings them up to date from the host
    /// that is given here or built in. The same holds for the website with the agreement.
    public static async Task Run(Func<string, string> readBuiltInText, IAssetSource? content, string? assetHost, string? website = null)
    {
        StoreAccount.NoteFirstServers();
        Tags.AddFrom(typeof(MButton).Assembly);
        ControlHooks.Bind();
        LocalizationManager.Begin(readBuiltInText("texts"));
        await SplashPopUpsPanel.TryUntilDone("游戏文件不完整", () => ReadVersion(readBuiltInText, assetHost, website));
        Define.projectType = EProjectType.Bundle;
        Define.playMode = content == null ? EPlayMode.Host : EPlayMode.EditorSimulate;
        if (content != null)
            AssetStore.Open(UpdateConfig.GameplayPackageName, content);
        else
            await SplashPopUpsPanel.TryUntilDone("初始化失败", OpenUpdatePackageTwice);
        Task.Run(Font.Default.Prepare).Forget();
        await Update.Main.Start();
    }

    static Task ReadVersion(Func<string, string> readBuiltInText, string? assetHost, string? website)
    {
        if (readBuiltInText("appVersion").Trim().Split('|') is not [var version, var code]
            || !int.TryParse(code, out VersionManager.appVersionCode))
            throw new InvalidDataException("'appVersion' must look like 1.0.0|1.");
        Define.appVersion = VersionManager.appVersion = version;
        var config = JsonSerializer.Deserialize<AppConfig>(readBuiltInText("appConfig"))
            ?? throw new InvalidDataException("'appConfig' is empty.");
        VersionManager.hostServerIP = $"{assetHost ?? config.productionConfig.assetUrl}/{Platform}";
        ApprovalDocWidget.FilingNumber = config.filingNumber;
        ApprovalDocWidget.FilingPage = config.filingPage;
        SplashServicePanel.Website = website ?? config.websiteUrl;
        return Task.CompletedTask;
    }

    /// A host that only stumbled isn't worth a question.
    static async Task OpenUpdatePackageTwice()
    {
        try
        {
            await OpenUpdatePackage();
        }
        catch (Exception exception) when (exception is IOException or TimeoutException)
        {
            MLog.Exception(exception, "The first files");
            await OpenUpdatePackage();
        }
    }

    /// The host is only asked for what isn't there. All of it must be: the next fault may be one that needs its letters.
    static async Task OpenUpdatePackage()
    {
        // There is nothing to see yet, and the package is small.
        var timeout = Patience;
        var package = AssetPatchOperation.Open(UpdateConfig.UpdatePackageName);
        await package.UpdateManifestAsync(package.CompleteVersion ?? await package.RequestVersionAsync(timeout), timeout);
        var download = package.CreateDownload(retries: 0, timeout: timeout);
        var fault = "";
        download.Failed += (_, error) => fault = error;
        if (!await download.RunAsync())
            throw new IOException(fault);
        AssetStore.Open(package.Name, package);
    }
}
