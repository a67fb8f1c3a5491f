// How the game's files say that two colours become one. Arguments: 0 the lit colour, 1 the colour so far, 2 the texture,
// 3 the factor; 16 more turns light into dark, 32 more takes the alpha for all.
vec4 argument(float code, vec4 lit, vec4 current, vec4 texel, vec4 factor)
{
    int number = int(code + 0.5);
    int which = number & 15;
    vec4 value = which == 0 ? lit : which == 2 ? texel : which == 3 ? factor : current;
    if ((number & 16) != 0)
        value = 1.0 - value;
    return (number & 32) != 0 ? value.aaaa : value;
}

// No switch: the linker of macOS crashes on a case that has no statement of its own.
vec4 combine(float code, vec4 a, vec4 b, float litAlpha, float texelAlpha, float factorAlpha)
{
    int number = int(code + 0.5);
    if (number == 0 || number == 1 || number == 3) return b;
    if (number == 2) return a;
    if (number == 4) return a * b;
    if (number == 5) return a * b * 2.0;
    if (number == 6) return a * b * 4.0;
    if (number == 7) return a + b;
    if (number == 8) return a + b - 0.5;
    if (number == 9) return (a + b - 0.5) * 2.0;
    if (number == 10) return a - b;
    if (number == 11) return a + b - a * b;
    if (number == 12) return mix(b, a, litAlpha);
    if (number == 13 || number == 16) return mix(b, a, texelAlpha);
    if (number == 14) return mix(b, a, factorAlpha);
    if (number == 15) return a + b * (1.0 - texelAlpha);
    if (number == 18) return a + a.a * b;
    if (number == 19) return a * b + a.a;
    if (number == 20) return a + (1.0 - a.a) * b;
    if (number == 21) return (1.0 - a) * b + a.a;
    if (number == 24) return vec4(dot(a.rgb - 0.5, b.rgb - 0.5) * 4.0);
    return a * b;
}
