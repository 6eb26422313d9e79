namespace Fernhallow;

/// <summary>Entry for a game in a list, with its icon, its name, and a button that opens its page.</summary>
public sealed class ZeltCrossGameEntry : Component
{
    public required ZeltCrossGameIcon storeIcon { get; init; }
    public required ZeltCrossGameName gameName { get; init; }
    public required ZeltCrossInstallButton installButton { get; init; }

    /// <summary>Shows the description of the game, if there is room for it.</summary>
    public Label? Description { get; init; }

    public ZeltGame? game
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    }

    public void Refresh()
    {
        (storeIcon.game, gameName.game, installButton.game) = (game, game, game);
        installButton.Refresh();
        Description?.Text = game?.description ?? "";
    }
}
