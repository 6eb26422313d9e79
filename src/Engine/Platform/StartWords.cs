namespace Fernhallow.Engine;

/// <summary>
/// What the program says while there is no game that could say it: before any text is loaded, or because none can be. It speaks the
/// system's language, without curly quotes: the plainest boxes of Linux lack them.
/// </summary>
public sealed record StartWords
{
    internal static readonly StartWords English = new()
    {
        IsRunning = "{0} is open already.",
        Misread = """
            {0} makes no sense here. What can follow the name of the program:

            --size 1280x720
            The size of the window

            --data FOLDER
            Where your game is saved
            """,
        NoWindow = "No window can open on this computer. Restart it, or get the newest driver for its graphics: that often helps.",
        Fault = "Something went wrong, and the game has to close. What was saved is still there.",
        IsHeld = "Another program is using your saved game.\nWe begin as soon as it lets go.",
    };

    internal static readonly StartWords Spanish = new()
    {
        IsRunning = "{0} ya está en marcha.",
        Misread = """
            {0} no significa nada aquí. Detrás del nombre del programa se puede escribir:

            --size 1280x720
            El tamaño de la ventana

            --data CARPETA
            Dónde se guarda tu partida
            """,
        NoWindow = "En este equipo no se abre ninguna ventana. Muchas veces ayuda reiniciarlo o actualizar el controlador de gráficos.",
        Fault = "Algo salió mal y el juego tiene que cerrarse. Lo que se guardó sigue ahí.",
        IsHeld = "Otro programa está usando tu partida guardada.\nEmpezamos en cuanto la suelte.",
    };

    public static StartWords Current => In(App.Locale.TwoLetterISOLanguageName);

    /// <summary>The program's name stands for {0}.</summary>
    public required string IsRunning { get; init; }

    /// <summary>A player has started the program with switches that it doesn't know; they stand for {0}.</summary>
    public required string Misread { get; init; }

    public required string NoWindow { get; init; }

    public required string Fault { get; init; }

    public required string IsHeld { get; init; }

    internal static StartWords In(string language) => language == "es" ? Spanish : English;
}
