/*
 * Registers the neighbours' data first, then their managers, button, window and pools. Most
 * entries are factories, but the table of characters is read during Register itself, because each
 * of its rows yields a pool.
 */
namespace Fernhallow;

/// <summary>Registers the neighbours, and the managers of their requests, tasks and rest.</summary>
public static class VisitorsSetup
{
    public static void Register()
    {
        Resources.Register(CharactersDatabase.Path, CharactersDatabase.Read);
        VariableTable.Sources.Add(CharactersDatabase.Names);
        Resources.Register(EssentialTasksData.Path, EssentialTasksData.Read);
        Resources.Register(CharNaturesAndSignData.Path, static () => new CharNaturesAndSignData { Name = CharNaturesAndSignData.Path });
        MainGame.Managers.Add(static () => new CharactersManager());
        MainGame.Managers.Add(static () => new RequestsManager());
        MainGame.Managers.Add(static () => new EssentialTasksController());
        MainGame.Managers.Add(static () => new ExtraTasksController());
        MainGame.Managers.Add(static () => new NewCharacterIntroduction());
        // The initializer runs after the constructor, so 300 replaces any value set there.
        MainGame.Managers.Add(static () => new RestCharactersController { _TimeForNextAD = 300 });
        MainGame.Managers.Add(static () => new RestRequestAdManager());
        MainGame.Hud.Add(RestAdButton.Compose);
        MainGame.Windows.Add(ArrivalWindow.Compose);
        MainPools.Add(CharacterEmotionController.EMOTION_POOL_NAME, CharacterEmotionController.Compose);
        foreach (var row in TableFile.Read("characters"))
        {
            var id = row.Text("id");
            // Each pass has its own id, so each lambda keeps the one of its row: the id "x" gives
            // the pool "Visitor_x". The database is loaded only when the lambda runs, and relies
            // on the registration at the top of this method.
            MainPools.Add("Visitor_" + id, () =>
                VisitorTemplate.Compose(Resources.Load<CharactersDatabase>(CharactersDatabase.Path)!.GetCharacterByID(id)));
        }
    }
}
