using System.IO.Enumeration;
using System.Text;

namespace Fernhallow.Tools;

/// <summary>
/// A work by others that is part of a package's library, although the package doesn't name it. The entry is valid as long as the package
/// has the licence <paramref name="Stated"/> and <paramref name="File"/> contains the text <paramref name="Trace"/>. Otherwise it has to be
/// checked again.
/// </summary>
internal sealed record BundledWork(string Package, string Stated, string File, string Trace, string Work, string Holder, string Licence)
{
    private const string Sdl = "ppy.SDL3-CS";
    private const string Sqlite = "SQLitePCLRaw.lib.e_sqlite3";
    private const string RichText = "Topten.RichTextKit";
    private const string Skia = "SkiaSharp.NativeAssets.*";
    private const string VulkanAllocator = "Copyright (c) 2017-2024 Advanced Micro Devices, Inc. All rights reserved.";

    internal static readonly BundledWork[] All =
    [
        // The package's licence covers only the code that calls SDL from C#. SDL's own source names these works.
        new(Sdl, "MIT", "*SDL3.*", "SDL-3.", "SDL", "Copyright (C) 1997-2026 Sam Lantinga", "Zlib"),
        new(Sdl, "MIT", "*SDL3.*", "hidapi", "hidapi",
            "Copyright (c) 2009-2010 Alan Ott, Signal 11 Software, 2009-2023 libusb/hidapi Team", "BSD-3-Clause"),
        new(Sdl, "MIT", "*SDL3.*", "SDL-3.", "fdlibm", "Copyright (C) 1993 by Sun Microsystems, Inc. All rights reserved.", "SunPro"),
        new(Sdl, "MIT", "*SDL3.*", "SDL-3.", "yuv2rgb", "Copyright (c) 2016 Adrien Descamps", "BSD-3-Clause"),
        new(Sdl, "MIT", "*SDL3.*", "SDL-3.", "mpeg_play",
            "Copyright (c) 1995 The Regents of the University of California, Erik Corry, Brown University", "HPND-UC"),
        new(Sdl, "MIT", "*SDL3.*", "SDL-3.", "stb_image", "Copyright (c) 2017 Sean Barrett", "MIT"),
        new(Sdl, "MIT", "*SDL3.*", "SDL-3.", "miniz",
            "Copyright 2010-2014 Rich Geldreich and Tenacious Software LLC, 2013-2014 RAD Game Tools and Valve Software", "MIT"),
        new(Sdl, "MIT", "*SDL3.*", "SDL-3.", "Khronos headers",
            "Copyright (c) 2008-2024 The Khronos Group Inc., 2015-2023 Valve Corporation, LunarG, Inc.", "MIT AND Apache-2.0"),
        new(Sdl, "MIT", "libSDL3.so", "user-dirs.dirs", "EDID reader and xdg-user-dir-lookup", "Copyright (c) 2007 Red Hat, Inc.", "MIT"),
        new(Sdl, "MIT", "libSDL3.so", "SDL-3.", "imKStoUCS", "Copyright (C) 2003-2006,2008 Jamey Sharp, Josh Triplett, "
            + "2009 Red Hat, Inc., 1990-1992,1999,2000,2004,2009,2010 Oracle and/or its affiliates. All rights reserved.", "MIT"),
        new(Sdl, "MIT", "libSDL3.so", "_XSETTINGS_SETTINGS", "xsettings-client",
            "Copyright © 2001, 2007 Red Hat, Inc., 2024 Igalia S.L.", "MIT-open-group"),
        new(Sdl, "MIT", "libSDL3.so", "xdg_wm_base", "Wayland protocols", "Copyright (c) 2008-2024 Kristian Høgsberg, Intel Corporation, "
            + "Collabora, Ltd., Rafael Antognolli, Jasper St. Pierre, Jonas Ådahl, Stephen \"Lyude\" Chandler Paul, Jan Arne Petersen, "
            + "Samsung Electronics Co., Ltd, Red Hat, Inc., Simon Ser, Purism SPC, The Chromium Authors, Aleix Pol Gonzalez, Carlos Garnacho, "
            + "Kenny Levinsen, Joshua Ashton for Valve Software, Xaver Hugl, Matthias Klumpp, David Edmundson", "MIT AND MIT-open-group"),

        // The notices in the package name all other works, but not these.
        new(Skia, "MIT", "libSkiaSharp.*", "wuffs", "Wuffs", "Copyright 2017 The Wuffs Authors", "Apache-2.0 OR MIT"),
        new(Skia, "MIT", "libSkiaSharp.so", "UnusedBytes", "Vulkan Memory Allocator", VulkanAllocator, "MIT"),
        new(Skia, "MIT", "libSkiaSharp.dll", "UnusedBytes", "Vulkan Memory Allocator", VulkanAllocator, "MIT"),
        new(Skia, "MIT", "libSkiaSharp.dll", "UnusuedBytes", "D3D12 Memory Allocator",
            "Copyright (c) 2019-2025 Advanced Micro Devices, Inc. All rights reserved.", "MIT"),
        new(Skia, "MIT", "libSkiaSharp.dll", "SPIRV_Cross", "SPIRV-Cross", "Copyright 2015-2021 Arm Limited", "Apache-2.0 OR MIT"),
        new(Skia, "MIT", "libSkiaSharp.dylib", "SpiderSymbol", "Spider Symbol", "Copyright (c) 2015, Google.", "OFL-1.1"),

        // SQLite's source files say at the top that they are in the public domain.
        new(Sqlite, "Apache-2.0", "*e_sqlite3.*", "SQLite format 3", "SQLite", "by D. Richard Hipp and others, in the public domain",
            "Blessing"),

        // The package's licence covers only the code around Open Sans. The fonts contain their own licence.
        new("Uno.Fonts.OpenSans", "Apache-2.0", "OpenSans-*.ttf", "SIL Open Font License, Version 1.1", "Open Sans",
            "Copyright 2020 The Open Sans Project Authors (https://github.com/googlefonts/opensans)", "OFL-1.1"),

        // Source code by others that was copied into a C# library.
        new(RichText, "Apache-2.0", "Topten.RichTextKit.dll", "LineBreakPairTable", "linebreak and unicode-trie",
            "Copyright (c) Devon Govett", "MIT"),
        new(RichText, "Apache-2.0", "Topten.RichTextKit.dll", "LineBreakClasses.trie", "Unicode Character Database",
            "Copyright © 1991-2024 Unicode, Inc.", "Unicode-3.0"),
        new("Tmds.DBus.Protocol", "MIT", "Tmds.DBus.Protocol.dll", "Nerdbank.Streams", "Nerdbank.Streams", "Copyright (c) Andrew Arnott",
            "MIT"),
        new("csFastFloat", "MIT", "csFastFloat.dll", "csFastFloat", "fast_float", "Copyright (c) 2021 The fast_float authors", "MIT"),
    ];

    internal bool IsOf(string package) => FileSystemName.MatchesSimpleExpression(Package, package);

    internal bool IsIn(string file) => FileSystemName.MatchesSimpleExpression(File, file);

    /// <summary>Whether a file contains the trace. Libraries and fonts store their texts in different encodings.</summary>
    internal bool HasTraceIn(byte[] file) =>
        ((Encoding[])[Encoding.UTF8, Encoding.Unicode, Encoding.BigEndianUnicode]).Any(e => file.AsSpan().IndexOf(e.GetBytes(Trace)) >= 0);
}
