namespace Fernhallow.Visitors;

/// <summary>Makes the animals known, and who looks after them.</summary>
public static class VisitorsSetup
{
    public static void Register()
    {
        Resources.Register(CharactersDatabase.Path, CharactersDatabase.Read);
        MainGame.Managers.Add(static () => new CharactersManager());
    }
}
