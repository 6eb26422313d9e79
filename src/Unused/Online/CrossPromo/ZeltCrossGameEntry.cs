namespace Fernhallow;

/// <summary>A game in a list: icon, name and the way to it.</summary>
public sealed class ZeltCrossGameEntry : Component
{
    public required ZeltCrossGameIcon storeIcon { get; init; }
    public required ZeltCrossGameName gameName { get; init; }
    public required ZeltCrossInstallButton installButton { get; init; }

    /// <summary>Tells more about it, where there is room.</summary>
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
