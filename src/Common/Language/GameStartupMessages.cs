/*
 * Keeps the startup texts in English and Spanish as two ready-made records, and picks one of them
 * by the language of the system. A caller reads Current, which cuts the locale down to its
 * language and passes it to In; that returns one of the two shared instances. The constants stand
 * apart from this path, since reading them needs neither an instance nor the locale. {0} in a text
 * is still a placeholder here: whoever shows the message must fill it. A further language needs
 * its own instance and its own case in In.
 */
namespace Fernhallow;

/// <summary>
/// Messages that the program shows before the texts of the game are loaded, or if they can't be loaded. They are in the system's language.
/// They have no curly quotes, because the simplest message boxes of Linux can't show them.
/// </summary>
public sealed record GameStartupMessages : StartupMessages
{
    // These texts are constants, so the compiler copies them into the main program. The main program can then show them even if this
    // library is damaged.
    public const string GameDamagedEnglish = """
        Your village is safe, but the game itself is damaged: a part of it is missing or broken.

        Get a fresh copy of the game, and put it in the place of this one.
        Then your village opens as you left it.

        {0}
        """;

    /// <summary>
    /// The Spanish record takes its GameDamaged text from here, so the same words appear whichever
    /// way the message is reached. A change reaches a program that has copied the constant only
    /// when that program is compiled again. The literal has no dollar sign, so {0} stays in the
    /// text as it is written. The indentation of the closing quotes is removed from each line, and
    /// the blank lines remain as gaps between paragraphs. No line break follows {0} at the end.
    /// </summary>
    public const string GameDamagedSpanish = """
        Tu pueblo está a salvo, pero el juego está dañado: le falta una parte o está rota.

        Consigue una copia nueva del juego y ponla en el lugar de esta.
        Después tu pueblo se abrirá tal como lo dejaste.

        {0}
        """;

    /// <summary>Shown when a system library is too old. {0} stands for the system's error message.</summary>
    public const string SystemTooOldEnglish = """
        This Linux is too old for the game. It needs one from 2022 or later, such as Ubuntu 22.04, Debian 12 or Fedora 35.

        Bring your system up to date, and start the game again. If you have a village here, it waits for you.

        {0}
        """;

    /// <inheritdoc cref="SystemTooOldEnglish"/>
    public const string SystemTooOldSpanish = """
        Este Linux es demasiado antiguo para el juego. Necesita uno de 2022 o posterior, como Ubuntu 22.04, Debian 12 o Fedora 35.

        Actualiza tu sistema y empieza el juego otra vez. Si tienes un pueblo aquí, te espera.

        {0}
        """;

    /// <summary>Shown when another program keeps a file of the game locked. {0} stands for the library that can't be loaded.</summary>
    public const string LibraryLockedEnglish = """
        Another program is using a part of the game, so it can't begin. Perhaps that program copies your files, or looks for viruses.

        Wait until it has finished, or close it. Then start the game again.
        Your village stays as it is.

        {0}
        """;

    /// <inheritdoc cref="LibraryLockedEnglish"/>
    public const string LibraryLockedSpanish = """
        Otro programa está usando una parte del juego, y por eso no puede empezar. Quizás copia tus archivos o busca virus.

        Espera a que termine, o ciérralo. Después empieza el juego otra vez.
        Tu pueblo se queda como está.

        {0}
        """;

    /// <summary>
    /// Built once, when the class is first initialised, and then shared by all callers. Some texts
    /// depend on facts that live elsewhere and must change with them: the switches --size and
    /// --data, the folder "saves", the names that begin with "preferences.db", and the half minute
    /// that SaveUnreadable promises. MissingLibrary uses {0} twice, so the same package name has to
    /// make sense both in the command and in the sentence below it. SaveLocked and SaveUnreadable
    /// have no {0}, so a path or an error given to them would not be seen.
    /// </summary>
    private static readonly GameStartupMessages _english = new()
    {
        AlreadyRunning = "{0} is open already.",
        OtherNotResponding = """
            {0} is open already, but it doesn't answer.

            Wait a minute and start it again. If nothing changes, restart this computer.
            What was saved is still there.
            """,
        OtherShowsMessage = """
            {0} is open already, and waits until you have read a message.

            Look for it behind your other windows. When you close it, the game goes on.
            """,
        UnknownSwitches = """
            {0} makes no sense here. What can follow the name of the program:

            --size 1280x720
            The size of the window

            --data FOLDER
            Where your game is saved
            """,
        NoWindow = "No window can open on this computer. Restart it, or get the newest driver for its graphics: that often helps.",
        NoDisplay = "There is no display here in which a window could open. Start the game from a desktop.",
        UnexpectedError = """
            Something went wrong, and the game has to close. What was saved is still there.

            Here stands what has happened, for whoever can help:

            {0}
            """,
        GameDamaged = GameDamagedEnglish,
        FileAccessDenied = """
            Your village is safe, but this computer doesn't let you read a part of the game.

            Put a fresh copy of the game into a folder of your own, or ask for the right to read this file:

            {0}
            """,
        GameFileLocked = """
            Another program is using a part of the game. Perhaps it copies your files, or looks for viruses.
            We begin as soon as it lets go.

            If it takes too long, close that program, or restart this computer and start the game again.
            Your village stays as it is.

            {0}
            """,
        MissingLibrary = """
            The game needs a part of your system that isn't there yet. In a terminal this line brings it:

            sudo apt install {0}

            If your system has no apt, install {0} with its own program for software.
            Then start the game again.
            """,
        SaveLocked = """
            Another program is using your saved game.
            We begin as soon as it lets go.

            If it takes too long, close this window.
            Your village stays as it is.
            """,
        SaveUnreadable = """
            The disk doesn't give us your village yet.
            We keep asking for half a minute.

            Then it opens as it was before, if that can be read.
            The newest one is kept for later.

            Would you rather try another time?
            Close this window, and all stays as it is.
            """,
        SaveAccessDenied = """
            Your village is still there, but this computer doesn't let you open it.
            Perhaps it was saved by somebody who signed in under another name.
            Sign in under that name, or ask for the right to use this folder:

            {0}
            """,
        SavesLost = """
            There was a village here, but its files are damaged. So a new one begins.

            Nothing was thrown away: the old files are still in this folder.
            If you have a copy of it somewhere else, close the game and put that in its place:

            {0}
            """,
        EarlierSaveOpened = """
            Your newest village can't be read now, so it opens as it was before.

            The newest one stays in this file:

            {0}

            To try it again, close the game. Move all others to a folder of your own:
            the files in the folder "saves", and those beside it whose names begin with "preferences.db".
            Then start the game.
            """,
        EarlierSaveOpenedAfterDamage = """
            A saved village is damaged. The latest one that is whole opens, and what is damaged stays where it is:

            {0}
            """,
        DiskNotResponding = """
            Your village is still there, but the disk doesn't give it to us.

            Restart this computer, or connect the drive once more, and start the game. Nothing was changed:

            {0}
            """,
        OtherSavesFound = """
            There are several villages in this folder now, and only one can open. What has not opened stays here:

            {0}

            To open one of them, close the game. Move all others to a folder of your own:
            the files in the folder "saves", and those beside it whose names begin with "preferences.db".
            Then start the game.
            """,
        SaveFolderNotWritable = """
            This computer doesn't let you save a village in this folder:

            {0}

            Start the game with --data and a folder of your own, and your village will live there.
            """,
        PathTooLong = """
            No village can be saved in this folder, for it lies inside too many others:

            {0}

            Start the game with --data and a folder further up, and your village will live there.
            """,
        SaveInTemporaryFolder = """
            Your village lies where this computer may clear it away one day, and it can't move by itself:

            {0}

            When you have played, take this folder to a place of your own.
            Then start the game with --data and its new place.
            """,
        OtherSaveIgnored = """
            There is another village in this folder. It stays closed, and this computer may clear it away one day:

            {0}

            If it is yours, close the game and take the folder to a place of your own.
            Then start the game with --data and its new place.
            """,
    };

    /// <summary>
    /// Each text has its {0} as often as its English counterpart, because the code that fills it
    /// doesn't know which language was picked. If one were missing here, Spanish players would lose
    /// the path or the error that the message is about. Switches, the apt command, "saves" and
    /// "preferences.db" stay untranslated, since the player has to type them or find them on the
    /// disk. The word after --data is translated, because the player puts a folder of their own
    /// there. Line breaks may differ from the English ones: they follow the length of the Spanish
    /// sentences. The compiler rejects this initialiser if a required text is left out, so a new
    /// required one must be written in both languages.
    /// </summary>
    private static readonly GameStartupMessages _spanish = new()
    {
        AlreadyRunning = "{0} ya está en marcha.",
        OtherNotResponding = """
            {0} ya está en marcha, pero no responde.

            Espera un minuto y vuelve a abrirlo. Si todo sigue igual, reinicia este equipo.
            Lo que se guardó sigue ahí.
            """,
        OtherShowsMessage = """
            {0} ya está en marcha y espera a que leas un mensaje.

            Búscalo detrás de las otras ventanas. Cuando lo cierres, el juego seguirá.
            """,
        UnknownSwitches = """
            {0} no significa nada aquí. Detrás del nombre del programa se puede escribir:

            --size 1280x720
            El tamaño de la ventana

            --data CARPETA
            Dónde se guarda tu partida
            """,
        NoWindow = "En este equipo no se abre ninguna ventana. Muchas veces ayuda reiniciarlo o actualizar el controlador de gráficos.",
        NoDisplay = "Aquí no hay ninguna pantalla donde se pueda abrir una ventana. Empieza el juego desde un escritorio.",
        UnexpectedError = """
            Algo salió mal y el juego tiene que cerrarse. Lo que se guardó sigue ahí.

            Aquí está escrito lo que pasó, para quien pueda ayudar:

            {0}
            """,
        GameDamaged = GameDamagedSpanish,
        FileAccessDenied = """
            Tu pueblo está a salvo, pero este equipo no te deja leer una parte del juego.

            Pon una copia nueva del juego en una carpeta tuya, o pide permiso para leer este archivo:

            {0}
            """,
        GameFileLocked = """
            Otro programa está usando una parte del juego. Quizás copia tus archivos o busca virus.
            Empezamos en cuanto la suelte.

            Si tarda demasiado, cierra ese programa, o reinicia este equipo y empieza el juego otra vez.
            Tu pueblo se queda como está.

            {0}
            """,
        MissingLibrary = """
            El juego necesita una parte de tu sistema que todavía no está. En una terminal, esta línea la trae:

            sudo apt install {0}

            Si tu sistema no tiene apt, instala {0} con su propio programa de aplicaciones.
            Después empieza el juego otra vez.
            """,
        SaveLocked = """
            Otro programa está usando tu partida guardada.
            Empezamos en cuanto la suelte.

            Si tarda demasiado, cierra esta ventana.
            Tu pueblo se queda como está.
            """,
        SaveUnreadable = """
            El disco aún no nos da tu pueblo.
            Se lo pedimos durante medio minuto.

            Después se abre tal como estaba antes, si se puede leer.
            Lo más nuevo se guarda para más tarde.

            ¿Prefieres probar en otro momento?
            Cierra esta ventana y todo queda como está.
            """,
        SaveAccessDenied = """
            Tu pueblo sigue ahí, pero este equipo no te deja abrirlo. Quizás se guardó con otro nombre de usuario.
            Entra con ese nombre, o pide permiso para usar esta carpeta:

            {0}
            """,
        SavesLost = """
            Aquí había un pueblo, pero sus archivos están dañados. Por eso empieza uno nuevo.

            No se ha borrado nada: los archivos de antes siguen en esta carpeta.
            Si tienes una copia de ella en otro sitio, cierra el juego y ponla en su lugar:

            {0}
            """,
        EarlierSaveOpened = """
            La última partida guardada no se puede leer ahora, así que se abre la anterior.

            La última se queda en este archivo:

            {0}

            Para intentarlo otra vez, cierra el juego. Lleva todos los demás a otra carpeta tuya:
            los archivos de la carpeta "saves" y los que están junto a ella y empiezan por "preferences.db".
            Después abre el juego.
            """,
        EarlierSaveOpenedAfterDamage = """
            Una partida guardada está dañada. Se abre la última que está entera, y lo dañado se queda donde está:

            {0}
            """,
        DiskNotResponding = """
            Tu pueblo sigue ahí, pero el disco no nos lo da.

            Reinicia este equipo, o conecta otra vez la unidad, y abre el juego. No ha cambiado nada:

            {0}
            """,
        OtherSavesFound = """
            En esta carpeta hay ahora varios pueblos, y solo se puede abrir uno. Lo que no se abrió se queda aquí:

            {0}

            Para abrir uno de ellos, cierra el juego. Lleva todos los demás a otra carpeta tuya:
            los archivos de la carpeta "saves" y los que están junto a ella y empiezan por "preferences.db".
            Después abre el juego.
            """,
        SaveFolderNotWritable = """
            Este equipo no te deja guardar un pueblo en esta carpeta:

            {0}

            Empieza el juego con --data y una carpeta tuya, y tu pueblo vivirá allí.
            """,
        PathTooLong = """
            En esta carpeta no se puede guardar ningún pueblo, porque está dentro de demasiadas otras:

            {0}

            Empieza el juego con --data y una carpeta de más arriba, y tu pueblo vivirá allí.
            """,
        SaveInTemporaryFolder = """
            Tu pueblo está donde este equipo puede borrarlo algún día, y no puede mudarse solo:

            {0}

            Cuando termines de jugar, lleva esta carpeta a un lugar tuyo.
            Después empieza el juego con --data y su nuevo lugar.
            """,
        OtherSaveIgnored = """
            Hay otro pueblo en esta carpeta. Se queda cerrado, y este equipo puede borrarlo algún día:

            {0}

            Si es tuyo, cierra el juego y lleva la carpeta a un lugar tuyo.
            Después empieza el juego con --data y su nuevo lugar.
            """,
    };

    /// <summary>
    /// Hides the inherited member of the same name, so that callers get this type with its
    /// additional texts, such as SavesLost. Hiding is settled at compile time: code that asks
    /// StartupMessages for Current still gets the inherited one. The locale is read anew at each
    /// call and nothing is stored. Only the part before the first hyphen counts: "es-MX" gives "es"
    /// and so Spanish, while "de-DE" gives "de" and so English. A locale without a hyphen is used
    /// whole. Split returns at least one part even for an empty text, so the index 0 exists, and
    /// the empty language leads to English.
    /// </summary>
    public static new GameStartupMessages Current => In(App.Locale.Split('-')[0]);

    /// <summary>Shown when the program was started with unknown switches. {0} stands for these switches.</summary>
    public required string UnknownSwitches { get; init; }

    /// <summary>Shown when all saves are damaged, and a new village begins. {0} stands for the folder with the damaged files.</summary>
    public required string SavesLost { get; init; }

    /// <summary>
    /// Shown when the latest save can't be read now, and an earlier one was opened. {0} stands for the file of the latest save.
    /// </summary>
    public required string EarlierSaveOpened { get; init; }

    /// <summary>Shown when the latest save is damaged, and an earlier one was opened. {0} stands for the damaged file.</summary>
    public required string EarlierSaveOpenedAfterDamage { get; init; }

    /// <summary>Shown when the folder holds several villages. {0} stands for those that were not opened, one on each line.</summary>
    public required string OtherSavesFound { get; init; }

    /// <summary>
    /// Expects a bare language code in lower case, since the comparison is exact: "es" gives
    /// Spanish, but "es-MX" would give English, which is why Current cuts off the region first.
    /// English is the answer for all other values, so a caller gets a full set of texts even for a
    /// language that has no translation. Code in this library can also call this directly to get
    /// the texts of a certain language, whatever the locale of the system is.
    /// </summary>
    internal static GameStartupMessages In(string language) => language == "es" ? _spanish : _english;
}
