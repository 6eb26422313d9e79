/*
 * Registers the cheats manager, the answers to its requests and the import of sheets in any case,
 * but the testers' overlays, popups, commands and scenes only if CheatsManager.IsAllowed is true
 * during registration. Requests for the production domain go to AskTesters, which checks the
 * permission again for each request and then lets a TestersService answer from a folder on the
 * device.
 */
namespace Fernhallow;

/// <summary>Registers the tools for developers that work in every scene.</summary>
public static class DevToolsSetup
{
    public static void Register()
    {
        Splash.Services.Add(static () => new CheatsManager
        {
            templateToShow = static () => DevUi.Button("Cheats", null, RectLayout.At(0.5f, 1, 120, 40)),
        });
        // Set even without permission, because AskTesters then answers with success 0 itself.
        ServiceClient.SetBuiltInHandler(CheatsManager.productionDomain, AskTesters);
        Touches.MirrorsWithAlt = CheatsManager.IsAllowed;
        if (CheatsManager.IsAllowed)
        {
            Splash.Overlays.Add(PointerInput.Compose);
            Splash.Overlays.Add(static () => Ui.Canvas("Testers", 700, Ui.Container("Door", RectLayout.Fill())));
            Splash.Overlays.Add(Toast.Compose);
            Splash.Overlays.Add(ReplaySystemView.Compose);
            Popups.Add("CheatsPopup", static () => CheatsController.Compose(TestScenes.Open));
            Popups.Add("LanguageModalPopup", Popups.Modal);
            DevCommands.Add("cheats", "opens the testers' menu", static _ => Do(static () => Zelt.CheatsManager?.OpenCheatsMenu()));
            DevCommands.Add("tests", "shows the list of test scenes", static _ => Do(TestScenes.Open));
            DevCommands.Add("macro", "record, stop, play FILE or save FILE: records touches and plays them again", MacroFiles.Run);
            testTradeScript.Register();
            TestScenes.Register();
        }
        SheetImport.Register();
    }

    private static HttpResponseMessage AskTesters(HttpRequestMessage request)
    {
        if (!CheatsManager.IsAllowed) return ServiceClient.Json("""{"success":0}""");
        // The fields come from the content or, if the request has none, from the query without its
        // question mark: "?a=1" is read as "a=1".
        var url = request.RequestUri!;
        // the content is in memory already, so reading it doesn't block the thread
        var text = request.Content?.ReadAsStringAsync().GetAwaiter().GetResult() ?? url.Query.TrimStart('?');
        var service = new TestersService(Path.Combine(App.PersistentFolder, "testers"));
        // If the service returns null, the reply is an empty JSON object, so the caller still gets
        // JSON that can be parsed.
        return ServiceClient.Json(service.Answer(request.Method.Method, url.AbsolutePath, TestersService.ReadForm(text)) ?? "{}");
    }

    private static string? Do(Action act)
    {
        // Commands return a text or null, so an action without a result is wrapped to return null.
        act();
        return null;
    }
}
